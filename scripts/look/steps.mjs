const roles = [
  "button",
  "menuitem",
  "tab",
  "link",
  "option",
  "checkbox",
  "radio",
  "switch",
  "combobox",
  "textbox",
];

/** Does one step in the page: "Add card" is tapped, "Name=Anchor" typed, "key=Escape" pressed. */
export async function take(page, step) {
  const [, label, value] = /^([^=]+)=(.*)$/s.exec(step) ?? [];
  if (label === "key") await page.keyboard.press(value);
  else if (label) await (await find(page, (exact) => page.getByLabel(label, { exact }))).fill(value);
  else await (await find(page, (exact) => named(page, step, exact))).click();
  await settled(page);
}

/** What stands on top comes last in the page. A whole name counts before the part of one. */
async function find(page, locate) {
  const [whole, part] = [locate(true), locate(false)].map((found) => found.filter({ visible: true }));
  await whole.or(part).first().waitFor({ timeout: 10_000 });
  return (await whole.count()) > 0 ? whole.last() : part.last();
}

const named = (page, name, exact) =>
  roles
    .map((role) => page.getByRole(role, { name, exact }))
    .reduce((all, next) => all.or(next))
    .or(page.getByText(name, { exact }));

/** Until the page has stopped changing: a screen may have been fetched, and a list measured. */
export const settled = (page) =>
  page.evaluate(
    () =>
      new Promise((resolve) => {
        const done = () => {
          observer.disconnect();
          resolve();
        };
        let timer = setTimeout(done, 250);
        const observer = new MutationObserver(() => {
          clearTimeout(timer);
          timer = setTimeout(done, 250);
        });
        observer.observe(document, { subtree: true, childList: true, characterData: true });
        setTimeout(done, 5000); // something may never rest, such as a clock
      }),
  );
