import { Specimen } from "orv_ui/gallery";
import { useState } from "react";
import { AddressFields } from "./address_fields.tsx";
import { StateField } from "./state_field.tsx";
import { TypedAddress } from "./typed_address.ts";

export default function Address() {
  const [address, setAddress] = useState(TypedAddress.of("12 Oak St, Raleigh, NC 27601", "NC"));
  const [state, setState] = useState<string | undefined>("MA");
  return (
    <>
      <Specimen name="An address">
        <AddressFields value={address} onChange={setAddress} />
        <p>Looked up: {address.settled}</p>
      </Specimen>
      <Specimen name="A state whose return isn't worked out">
        <StateField value={state} onChange={setState} note="Where the work was done" />
      </Specimen>
      <Specimen name="None yet">
        <StateField value={undefined} onChange={setState} required />
      </Specimen>
    </>
  );
}
