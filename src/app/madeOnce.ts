/** What `make` gives, the same again for the same services. */
export function madeOnce<Services extends object, Made>(make: (services: Services) => Made): typeof make {
  const known = new WeakMap<Services, Made>();
  return (services) => {
    const made = known.get(services) ?? make(services);
    known.set(services, made);
    return made;
  };
}
