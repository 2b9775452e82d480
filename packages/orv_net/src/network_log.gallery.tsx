import Button from "@mui/material/Button";
import { OrvActionList } from "orv_ui";
import { Specimen } from "orv_ui/gallery";
import { HttpError, type HttpRequest, type HttpResponse } from "platform";
import { NetLog } from "./net_log.ts";
import { NetworkLogScreen } from "./network_log_screen.tsx";
import { OrvNetworkLogButton } from "./orv_network_log_button.tsx";

const json = { "content-type": "application/json; charset=utf-8", date: "Thu, 05 Mar 2026 07:08:09 GMT" };

type Answer = Partial<HttpResponse> | Error | "never";

const exchanges: [HttpRequest["method"], string, Answer, (string | undefined)?][] = [
  ["GET", "https://catalog.example/v1/cards", { status: 304, statusText: "Not Modified", headers: {} }],
  [
    "POST",
    "https://drive.example/upload/files?uploadType=multipart&fields=id,name,modifiedTime,size,md5Checksum",
    {
      status: 403,
      body: '{"error":{"code":403,"message":"The user\'s Drive storage quota has been exceeded."}}',
      size: 82,
    },
    '{"name":"segment.jsonl"}',
  ],
  ["GET", "https://pictures.example/logo.png", { headers: { "content-type": "image/png" }, size: 3000 }],
  [
    "GET",
    "https://catalog.example/v1/property?address=1%20Infinite%20Loop",
    new HttpError("catalog.example took longer than 30 seconds to answer."),
  ],
  [
    "POST",
    "https://money.example/graphql",
    {
      body: JSON.stringify({
        data: Array.from({ length: 900 }, (_, id) => ({ id, merchant: "Corner Bakery" })),
      }),
    },
    '{"operationName":"GetTransactions","variables":{"limit":900}}',
  ],
  ["GET", "https://catalog.example/v1/bank/accounts", "never"],
];

/** Fills the log with one request of each kind. */
async function fill() {
  for (const [method, url, answer, body] of exchanges) {
    const client = NetLog.wrap(async () => {
      if (answer === "never") return new Promise(() => {});
      if (answer instanceof Error) throw answer;
      return { status: 200, headers: json, body: "", ...answer };
    });
    const sent = client({
      method,
      url,
      headers: { Accept: "application/json", Authorization: "Bearer x" },
      body,
    });
    if (answer !== "never") await sent.catch(() => {});
  }
}

export default function NetworkLogSpecimens() {
  return (
    <>
      <Specimen name="The row of the about dialog">
        <OrvActionList>
          <OrvNetworkLogButton />
        </OrvActionList>
      </Specimen>
      <Specimen name="The log">
        <Button
          onClick={() => {
            NetLog.instance.clear();
            NetworkLogScreen.show();
          }}
        >
          Empty
        </Button>
        <Button
          onClick={async () => {
            await fill();
            NetworkLogScreen.show();
          }}
        >
          With requests of each kind
        </Button>
      </Specimen>
    </>
  );
}
