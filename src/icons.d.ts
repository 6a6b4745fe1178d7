declare module 'icon:*' {
  const icon: { readonly size: number; readonly body: string };
  export default icon;
}
