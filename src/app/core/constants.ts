export const APP_VERSION = '1.2.51';
/** Compared as numbers with the server's when it asks for an update. */
export const APP_ANDROID_BUILD = '20';
export const APP_IOS_BUILD = '13';

// Keys of the local store that many read; the others stand where they are used.
/** "1" while somebody is signed in; anything else means nobody is. */
export const TAG_IS_USER_LOGIN = 'is_login';
export const TAG_API_ACCESS_TOKEN = 'access_token';
export const TAG_API_ACCESS_TOKEN_TYPE = 'token_type';
export const TAG_USER_DETAILS = 'user_details';
export const TAG_IS_USER_ID = 'user_id';
export const TAG_IS_USER_ROLE = 'user_role';
/** The generation of observations that the tab bars chose: "1", "2" or "3"; "0" after a sign-out. */
export const TAG_OBSERVATION_TYPE = 'observation_type';

export const respSavedLocallyText =
  'Your response is saved locally. Will sync to server once network available.';
export const coSignerAlertMessage = 'Safety officer and co-signers can not be same.';
