import { isOrvWideLayout, openPage } from "orv_ui";
import type { ExpenseGroup, Service, ServiceKind } from "../../models/index.ts";
import { CorvaneStore } from "../../services/corvane_store.ts";
import { ExpenseEditorScreen } from "./expense_editor.tsx";
import { PaymentEditorScreen } from "./payment/payment_editor.tsx";
import { ServiceEditorScreen } from "./service/service_editor.tsx";

// A wide window has room for a service and its payment on one page.

/** Gives the id of what was added: of the service or of a payment. So does `editPayment`. */
export const addService = (kind: ServiceKind): Promise<string | undefined> =>
  openPage(
    isOrvWideLayout() ? (
      <ExpenseEditorScreen kind={kind} isNewService />
    ) : (
      <ServiceEditorScreen kind={kind} />
    ),
  );

export function editService(service: Service): void {
  const { kind, paymentId } = service;
  const payment = paymentId === undefined ? undefined : CorvaneStore.instance.payment(paymentId);
  void openPage(
    isOrvWideLayout() ? (
      <ExpenseEditorScreen kind={kind} service={service} payment={payment} />
    ) : (
      <ServiceEditorScreen kind={kind} service={service} />
    ),
  );
}

/** Records the payment of services that wait, or opens the one that settled them; without a group, any other. */
export function editPayment(
  start: Pick<ExpenseGroup, "kind"> & Partial<ExpenseGroup>,
): Promise<string | undefined> {
  const { kind, payment, provider } = start;
  const Editor = isOrvWideLayout() ? ExpenseEditorScreen : PaymentEditorScreen;
  return openPage(<Editor kind={kind} payment={payment} provider={provider} />);
}
