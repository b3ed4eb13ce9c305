const env = import.meta.env

/** The part of the settings with which requests are made: index.html's first script has no use for the others. */
export const requestConfig = {
  basePath: env.VITE_BASE_URL,
  /** Image host, ending in "/". */
  imgUrl: env.VITE_IMG_URL,
  /** Goes into the text that signs a request; never sent. */
  signWord: env.VITE_SIGN_WORD,
  tenantId: 1,
  /** The home tab's design as long as no theme has named it; may be empty. */
  homePageId: env.VITE_HOME_PAGE_ID,
}
