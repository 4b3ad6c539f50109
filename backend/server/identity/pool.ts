/** The names under which clients know this user pool. */
export const USER_POOL_ID = 'me-central-1_vorkaPool';
export const CLIENT_ID = 'vorkamobilelocaldemoclient';

export const IDENTITY_PREFIX = '/identity';

const POOL_NAME = USER_POOL_ID.split('_')[1];

/** What a user's password is mixed with, so that equal passwords leave different proofs. */
export const ownerOf = (userId: string) => `${POOL_NAME}${userId}`;
