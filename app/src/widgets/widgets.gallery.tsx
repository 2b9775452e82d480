import CardIcon from "@mui/icons-material/CardMembershipOutlined";
import ServiceIcon from "@mui/icons-material/MedicalServicesOutlined";
import PaymentIcon from "@mui/icons-material/PaymentsOutlined";
import UndoIcon from "@mui/icons-material/Undo";
import { Specimen } from "orv_ui/gallery";
import { type ReactNode, useState } from "react";
import { exampleCard } from "../models/testing/examples.ts";
import { AddButton } from "./add_button.tsx";
import { cardPills } from "./card_pills.tsx";
import { CopyChip, CopyChipStrip } from "./copy_chip.tsx";
import { CorvanePill, PillTone } from "./corvane_pill.tsx";
import { FanOutFab } from "./fan_out_fab.tsx";
import { FavoriteButton } from "./favorite_button.tsx";
import { StaticSectionHeading, StickySectionList } from "./sticky_section_list.tsx";

const names = [
  "Sapphire",
  "Gold",
  "Everything card with a very long name that no phone can show in full",
  "Blue",
];
const Dot = ({ color }: { color: string }) => (
  <span style={{ width: 8, height: 8, borderRadius: 4, background: color }} />
);
const Row = ({ name }: { name: string }) => <div style={{ padding: "14px 20px" }}>{name}</div>;
const rowsOf = (count: number) =>
  Array.from({ length: count }, (_, i) => `${names[i % names.length]} ${i + 1}`).map((name) => (
    <Row key={name} name={name} />
  ));

export default function Widgets() {
  const [favorite, setFavorite] = useState(true);
  const [picked, setPicked] = useState("");
  return (
    <>
      <Part name="Every tone of a pill">
        {(Object.keys(PillTone) as PillTone[]).map((tone) => (
          <CorvanePill key={tone} tone={tone} label={tone} />
        ))}
      </Part>
      <Part name="What describes a card">
        {cardPills(exampleCard({ foreignTxnFee: 0 }), { onTapFxFee: () => {} })}
      </Part>
      <Part name="A closed card of a company">
        {cardPills(
          exampleCard({ corporate: true, foreignTxnFee: 3, closedAt: Temporal.PlainDate.from("2026-01-02") }),
          {
            onTapFxFee: () => {},
          },
        )}
      </Part>
      <Part name="Values to copy">
        <CopyChipStrip>
          <CopyChip label="KTN" value="TT1234567" icon={<CardIcon />} />
          <CopyChip label="Account" value="9876543210" icon={<CardIcon />} />
          <CopyChip label="Code" value="AAA-2026" icon={<CardIcon />} />
        </CopyChipStrip>
      </Part>
      <Part name="Pinned or not">
        <FavoriteButton name="Sapphire" favorite={favorite} onTap={() => setFavorite(!favorite)} />
        <FavoriteButton name="Gold" favorite={false} onTap={() => {}} />
      </Part>
      <Part name="Adds one kind of thing">
        <AddButton label="Add card" onTap={() => {}} />
      </Part>
      <Part name={`Fans out ${picked}`}>
        <FanOutFab
          tooltip="Add"
          onSelected={setPicked}
          actions={[
            { value: "reimbursement", label: "Reimbursement", icon: <UndoIcon />, color: "#8B5CF6" },
            { value: "payment", label: "Payment", icon: <PaymentIcon />, color: "#10B981" },
            { value: "service", label: "Service", icon: <ServiceIcon />, color: "#F59E0B" },
          ]}
        />
      </Part>
      <Part name="Sections with headings that stay in sight">
        <div style={{ width: "100%", height: 420, border: "1px solid var(--orv-border)" }}>
          <StickySectionList
            bottomPadding={88}
            trailingInset={56}
            sections={[
              { key: "a", title: "PERSONAL", leading: <Dot color="#FACC15" />, count: 9, rows: rowsOf(9) },
              { key: "b", title: "BUSINESS", leading: <Dot color="#38BDF8" />, count: 14, rows: rowsOf(14) },
              { key: "c", title: "CLOSED", leading: <Dot color="#64748B" />, count: 0, rows: [] },
            ]}
          />
        </div>
      </Part>
      <Part name="A heading that doesn't stick">
        <div style={{ width: "100%" }}>
          <StaticSectionHeading title="REIMBURSEMENTS" leading={<Dot color="#8B5CF6" />} count={2} />
        </div>
      </Part>
    </>
  );
}

const Part = ({ name, children }: { name: string; children: ReactNode }) => (
  <Specimen name={name}>
    <div style={{ display: "flex", flexWrap: "wrap", gap: 8 }}>{children}</div>
  </Specimen>
);
