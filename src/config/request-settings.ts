const env = import.meta.env

/** The settings that requests need. Apart from the others, because the first script in index.html uses them too. */
export const requestConfig = {
  basePath: env.VITE_BASE_URL,
  /** Image host, ending in "/". */
  imgUrl: env.VITE_IMG_URL,
  /** Goes into the text that signs a request; never sent. */
  signWord: env.VITE_SIGN_WORD,
  tenantId: 1,
  /** The home tab's design, used until a theme has named one; may be empty. */
  homePageId: env.VITE_HOME_PAGE_ID,
}
