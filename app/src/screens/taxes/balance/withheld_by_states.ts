import { W2State } from "../../../models/index.ts";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { type TaxPerson, w2Checks } from "../../../tax/person/index.ts";
import { withoutIncomeTax } from "../../../widgets/address/us_states.ts";
import { editW2, statesOfWork } from "../profile/w2s/edit_w2.tsx";
import type { OpenMatter } from "./open_matter.ts";

/** A W-2 of which nobody has typed what was withheld for a state, not even 0: the state's return then lacks it. */
export function withheldByStates(person: TaxPerson, year: number): readonly OpenMatter[] {
  const { employers, others } = w2Checks(person, year);
  const sent = [...employers.flatMap((it) => it.sent), ...others].map(({ w2 }) => w2);
  return sent
    .filter(({ wages, states }) => wages > 0 && states.every(({ withheld }) => withheld === undefined))
    .flatMap((w2) => {
      const state = statesOfWork(year, w2.employer, person).find((it) => it && !withoutIncomeTax.has(it));
      if (!state) return [];
      const [line = new W2State({ state }), ...lines] = w2.states;
      const withNone = w2.copyWith({ states: [line.copyWith({ withheld: 0 }), ...lines] });
      return [
        {
          text: `What did ${w2.employer} withhold for ${state}? Box 17 of the W-2 tells`,
          ask: () => editW2({ year, w2 }),
          answer: {
            label: "Nothing",
            done: "Nothing withheld",
            save: () => CorvaneStore.instance.saveW2(withNone, w2),
          },
        },
      ];
    });
}
