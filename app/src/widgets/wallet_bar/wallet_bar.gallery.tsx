import { OrvTone } from "orv_ui";
import { Specimen } from "orv_ui/gallery";
import type { BarBand } from "./bar_track.tsx";
import { WalletBar, WalletBars } from "./wallet_bar.tsx";

const band = (label: string, tone: OrvTone, value: number): BarBand => ({
  key: label,
  label,
  color: OrvTone[tone],
  value,
  detail: `$${value}`,
});

const fees = [
  band("Fee discount", "info", 20),
  band("Fees paid", "danger", 485),
  band("Credits used", "success", 430),
  band("Credits unused", "warning", 3),
];

export default function Bars() {
  return (
    <>
      <Specimen name="Two that share a column">
        <WalletBars>
          <WalletBar title="Fees & credits" label="Net a year" value="-$55" bands={fees} dividerAfter={2} />
          <WalletBar title="Signup bonuses" label="All cards" value="$0" bands={[]} />
        </WalletBars>
      </Specimen>
      <Specimen name="Without a title, and with a value too long for the column">
        <WalletBars>
          <WalletBar label="Tracked" value="$1,234,567,890.12" bands={fees.slice(1, 3)} />
        </WalletBars>
      </Specimen>
    </>
  );
}
