/** Ids travel in the request's address, whose length is limited. */
const GROUP = 100;

export const inGroups = (ids: string[]): string[][] =>
  Array.from({ length: Math.ceil(ids.length / GROUP) }, (_, group) =>
    ids.slice(group * GROUP, (group + 1) * GROUP),
  );
