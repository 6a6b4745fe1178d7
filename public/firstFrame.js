// Runs before the first paint, so that a dark app never starts white. `applyTheme` writes what is read here.
try {
  const colors = new CSSStyleSheet();
  colors.replaceSync(localStorage.getItem('first_frame_colors') ?? '');
  document.adoptedStyleSheets = [colors];
} catch {
  // Without storage the app starts in its first colours.
}
