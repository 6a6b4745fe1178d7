declare module 'emoji:*' {
  const categories: readonly (readonly (readonly [emoji: string, name: string, words: string])[])[];
  export default categories;
}
