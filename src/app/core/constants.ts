export const APP_VERSION = '1.2.51';
/** Compared as numbers with the server's when it asks for an update. */
export const APP_ANDROID_BUILD = '20';
export const APP_IOS_BUILD = '13';

// Keys of the local store that many read; the others stand where they are used.
/** "1" while somebody is signed in; anything else means nobody is. */
export const TAG_IS_USER_LOGIN = 'is_login';
export const TAG_API_ACCESS_TOKEN = 'access_token';
const TAG_API_ACCESS_TOKEN_TYPE = 'token_type';
export const TAG_USER_DETAILS = 'user_details';
export const TAG_IS_USER_ID = 'user_id';
export const TAG_IS_USER_ROLE = 'user_role';
/** The generation of observations that the tab bars chose: "1", "2" or "3"; "0" after a sign-out. */
export const TAG_OBSERVATION_TYPE = 'observation_type';

/** Tells this device's push notifications from others'. */
export const TAG_PLAYER_ID = 'player_id';
/** Notices that the user has seen, as a number. */
export const TAG_SEEN_NOTICES = 'oldCount';
/** "1" from the start of a session until its first list of issues is asked for. */
export const TAG_FIRST_LIST = 'load_inc';
/** The section of the dashboard that was open last; "0" at each start. */
export const TAG_OPEN_SECTION = 'current_selection';

/**
 * Who is signed in, and what only they may see: a sign-out takes all of these keys off the device. Work that is still
 * to be sent stays, and goes out after the next sign-in.
 */
export const PERSONAL_KEYS = {
  isSignedIn: TAG_IS_USER_LOGIN,
  accessToken: TAG_API_ACCESS_TOKEN,
  accessTokenType: TAG_API_ACCESS_TOKEN_TYPE,
  userDetails: TAG_USER_DETAILS,
  userId: TAG_IS_USER_ID,
  role: TAG_IS_USER_ROLE,
  observationType: TAG_OBSERVATION_TYPE,
  access: 'user_access',
  profile: 'user_profile_dtls',
  name: 'user_name',
  email: 'email_id',
  mobile: 'mobile_no',
  organisation: 'org_name',
  notices: 'currentSNCount',
  unseenNotices: 'noti_count',
  noticesOffline: 'noti_count_offline',
  permits: 'eptw_list_data',
  permitsAnswer: 'eptw_response_object',
  staff: 'node_emp_list',
  campuses: 'campus_list_data',
  spaceLocations: 'cse_loc_list_data',
  spaces: 'cse_name_list_data',
  workTypes: 'eptw_type_of_work',
  plants: 'plant_list',
  organisations: 'db_org_list',
};

/** Written by the dashboard, read by the lists that its severities open. */
export const UAUC2_FILTER = { severity: 'UAUC2_FILTER_TYPE', plant: 'UAUC2_FILTER_PLANT' };
export const UAUC3_FILTER = {
  severity: 'UAUC3_FILTER_TYPE',
  plant: 'UAUC3_FILTER_PLANT',
  area: 'UAUC3_FILTER_AREA',
};

export const respSavedLocallyText =
  'Your response is saved locally. Will sync to server once network available.';
export const coSignerAlertMessage = 'Safety officer and co-signers can not be same.';
