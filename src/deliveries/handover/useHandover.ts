import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { readDeliveriesAgain } from '../notes/readDeliveriesAgain';
import { sendWaitingProofs } from '../proof/sendWaitingProofs';
import { handoverReference } from './daysCash';
import { type HandoverNotice, notifyCashHandover } from './handover';

interface Handover {
  companyId: string;
  driverId: string;
  driverName: string;
  currency: string;
  /** What the driver has collected that day, and what of it no cashier has taken yet. */
  collected: number;
  held: number;
}

/** Tells the cashiers that a driver hands over his cash: once for each amount, under a reference that he shows them. */
export function useHandover({ held, collected, ...driver }: Handover) {
  const [askings, setAskings] = useState(0);
  const [notice, setNotice] = useState<HandoverNotice | 'notifying'>();
  const told = useRef<string>(undefined);
  const reference = handoverReference(driver.driverName, driver.driverId);

  const notify = useEffectEvent(async () => {
    const handover = `${reference} ${held} ${collected}`;
    if (told.current === handover) return;
    told.current = handover;
    setNotice('notifying');
    const answer = await notifyCashHandover({
      ...driver,
      amount: held,
      collected,
      referenceNumber: reference,
    });
    if (told.current !== handover) return;
    if (!answer.sent) told.current = undefined;
    setNotice(answer);
  });
  useEffect(() => {
    if (askings) void notify();
  }, [askings]);

  return {
    reference,
    notice,
    async tellCashiers() {
      // First, so that the cashier sees the cash that he is told of. The amounts are there with the next rendering.
      await sendWaitingProofs();
      await readDeliveriesAgain();
      setAskings((count) => count + 1);
    },
  };
}
