declare module 'icon:*' {
  const icon: { readonly size: number; readonly path?: string; readonly body?: string };
  export default icon;
}
