/** A named, coloured group of todos inside one card or template. */
export interface CardTodoGroup {
  readonly id: string;
  readonly name: string;
  readonly sortIndex: number;
  readonly colorIndex: number;
}
