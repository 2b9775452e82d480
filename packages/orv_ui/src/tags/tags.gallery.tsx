import { useState } from "react";
import { Specimen } from "../gallery/specimen.tsx";
import { OrvTagPalette } from "../theme/orv_tag_palette.ts";
import { OrvTagEditor } from "./orv_tag_editor.tsx";
import { OrvTagPill } from "./orv_tag_pill.tsx";

interface Tag {
  id: string;
  name: string;
  color?: string;
}

const tagOf = (name: string): Tag => ({ id: name, name, color: OrvTagPalette.suggestFor(name) });

export default function Tags() {
  const [all] = useState(() => ["Food", "Travel", "Groceries", "Taxes", "Gifts"].map(tagOf));
  const [tags, setTags] = useState(all.slice(0, 3));
  return (
    <>
      <Specimen name="The tags of an item">
        <OrvTagEditor
          tags={tags}
          allTags={() => all}
          idOf={(tag) => tag.id}
          labelOf={(tag) => tag.name}
          colorOf={(tag) => tag.color}
          onAdd={(tag) => setTags((before) => [...before, tag])}
          onRemove={(tag) => setTags((before) => before.filter((other) => other !== tag))}
          onCreate={async (name) => {
            all.push(tagOf(name));
            return all.at(-1);
          }}
        />
      </Specimen>
      <Specimen name="No tags anywhere">
        <OrvTagEditor<Tag>
          tags={[]}
          allTags={() => []}
          idOf={(tag) => tag.id}
          labelOf={(tag) => tag.name}
          colorOf={() => undefined}
          onAdd={() => {}}
          onRemove={() => {}}
          onCreate={async () => {
            throw new Error("This device has no room left");
          }}
        />
      </Specimen>
      <Specimen name="Every color, compact">
        <div style={{ display: "flex", flexWrap: "wrap", gap: 4 }}>
          {OrvTagPalette.keys.map((key) => (
            <OrvTagPill key={key} compact label={key} color={OrvTagPalette.resolve(key)} />
          ))}
        </div>
      </Specimen>
      <Specimen name="A name too long for its place">
        <OrvTagPill
          label="Everything we bought for the house in the first year"
          color={OrvTagPalette.resolve("teal")}
          onRemove={() => {}}
        />
      </Specimen>
    </>
  );
}
