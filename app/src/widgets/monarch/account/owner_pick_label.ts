/** Whose accounts are shown: "Ana, Joint". Somebody who is gone isn't named. */
export function ownerPickLabel(choices: ReadonlyMap<string, string>, picked: ReadonlySet<string>): string {
  const names = [...picked].flatMap((id) => choices.get(id) ?? []);
  return names.length > 0 ? names.join(", ") : "Everyone";
}
