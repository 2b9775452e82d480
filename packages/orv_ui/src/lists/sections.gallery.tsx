import { Specimen } from "../gallery/specimen.tsx";
import { OrvLongList } from "./orv_long_list.tsx";
import { type OrvStickyHeader, OrvStickySectionList } from "./orv_sticky_section_list.tsx";

const rows = (name: string, count: number) => Array.from({ length: count }, (_, i) => `${name} ${i + 1}`);

const sections = [
  { key: "Unpaid", rows: rows("Dentist", 12) },
  { key: "Paid", rows: rows("Pharmacy", 2000) },
  { key: "Reimbursed", rows: rows("Glasses", 4) },
];

const Row = ({ name }: { name: string }) => (
  <div style={{ padding: "12px 20px", borderBottom: "1px solid var(--orv-border)" }}>
    {name}
    {Number(name.slice(-1)) % 3 === 0 && <div>with a second line</div>}
  </div>
);

function Header({ key, overlapsContent, trailingInset, onTap }: OrvStickyHeader<string>) {
  return (
    <button
      type="button"
      onClick={onTap}
      style={{
        width: "100%",
        height: "100%",
        border: 0,
        background: "var(--orv-background)",
        color: overlapsContent ? "var(--orv-accent)" : "var(--orv-muted)",
        paddingRight: trailingInset,
        textAlign: "start",
      }}
    >
      {key}
    </button>
  );
}

export default function Sections() {
  return (
    <Specimen name="Headers that stay in sight" wide>
      <div style={{ height: 560, border: "1px solid var(--orv-border)" }}>
        <OrvStickySectionList
          headerHeight="2.25rem"
          renderHeader={Header}
          bottomPadding={40}
          trailingInset={56}
          sections={sections.map((section) => ({
            key: section.key,
            body: <OrvLongList items={section.rows}>{(name) => <Row key={name} name={name} />}</OrvLongList>,
          }))}
        />
      </div>
    </Specimen>
  );
}
