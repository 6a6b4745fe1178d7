/** What stands for a card in the list that is shown, if it is drawn. */
export function findCardElement(id: string): Element | null {
  return document.querySelector(`.tile-cell[data-row="${CSS.escape(id)}"]`);
}
