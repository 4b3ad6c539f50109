import type { ReactElement, ReactNode } from 'react';
import { Interrupted } from '../notices/Interrupted';
import { LoadFailed, Loading } from '../notices/Notice';
import type { Read } from './useRead';

interface NotReadyProps {
  read: Pick<Read<unknown>, 'status' | 'error' | 'retry'>;
  /** The words under the spinner, or a skeleton in its place. */
  loading?: string | ReactElement;
  /** What could not be loaded, as the first words of a failure. */
  failedTitle?: string;
}

interface ReadViewProps<Data> extends NotReadyProps {
  read: Read<Data>;
  children: (data: Data) => ReactNode;
}

/**
 * Draws a read in every state: loading, failed with a retry, and the answer, under a strip when its reload has failed.
 *
 *     <RefreshScroll {...frame} onRefresh={order.refresh}>
 *       <ReadView read={order} loading="Loading order..." failedTitle="Couldn't load order">
 *         {(shown) => <OrderCards order={shown} />}
 *       </ReadView>
 *     </RefreshScroll>
 *
 * A screen whose frame depends on the answer uses the two halves, `NotReady` and `OutOfDate`.
 */
export function ReadView<Data>({ read, children, ...words }: ReadViewProps<Data>) {
  if (read.status !== 'ready') return <NotReady read={read} {...words} />;
  return (
    <>
      <OutOfDate read={read} />
      {children(read.data)}
    </>
  );
}

/** Stands in place of an answer that is not there. */
export function NotReady({ read, loading, failedTitle }: NotReadyProps) {
  if (read.status === 'failed')
    return <LoadFailed title={failedTitle} error={read.error} onRetry={read.retry} />;
  return typeof loading === 'object' ? loading : <Loading label={loading} />;
}

interface OutOfDateProps extends Pick<NotReadyProps, 'read'> {
  /** No margin of its own: it stands among cards. */
  flush?: boolean;
}

/** Stands above an answer whose reload has failed, and is nothing otherwise. */
export function OutOfDate({ read: { status, error, retry }, flush }: OutOfDateProps) {
  if (status !== 'ready' || !error) return null;
  return <Interrupted error={error} stale what="This" flush={flush} onRetry={retry} />;
}

/** Stands above figures that show dashes without an answer: it tells of a failed first load too. */
export function FiguresFailed({ read: { status, error, retry } }: Pick<NotReadyProps, 'read'>) {
  if (!error) return null;
  return <Interrupted error={error} stale={status === 'ready'} what="These figures" onRetry={retry} />;
}
