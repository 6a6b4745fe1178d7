/** The texts of one key by the number they speak of. A language gives the forms it needs. */
interface PluralForms {
  readonly zero?: string;
  readonly one?: string;
  readonly two?: string;
  readonly few?: string;
  readonly many?: string;
  readonly other: string;
}

/** Chooses among plural forms by the rules of one language. A form for exactly 0, 1 or 2 comes before its rules. */
export function pluralIn(language: string): (count: number, forms: PluralForms) => string {
  let rules: Intl.PluralRules | undefined; // Made only when needed, because it takes long.
  return (count, forms) => {
    const exact = count === 0 ? forms.zero : count === 1 ? forms.one : count === 2 ? forms.two : undefined;
    if (exact !== undefined) return exact;
    if (count >= 2 && !(forms.few ?? forms.many)) return forms.other;
    rules ??= new Intl.PluralRules(language);
    const category = rules.select(count);
    return forms[category] ?? (category === 'two' ? forms.few : undefined) ?? forms.other;
  };
}
