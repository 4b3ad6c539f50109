export type NoticeData = Record<string, unknown>;

export interface Notice {
  title: string;
  body: string;
  data: NoticeData;
  channel: string;
}

/** A notice that the user has tapped. The same tap can be told twice. */
export interface TappedNotice {
  id: string;
  data: NoticeData;
}

export interface NoticeChannel {
  id: string;
  name: string;
  importance: 'high' | 'max';
  vibration: number[];
  light: string;
  bypassDnd?: boolean;
}

export interface NoticeListeners {
  received(title: string | null): void;
  tapped(notice: TappedNotice): void;
}
