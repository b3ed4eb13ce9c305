/** Preloads a picture so that it shows in its element's first frame. Errors are left to the element. */
export async function preloadPicture(url: string) {
  const picture = new Image()
  picture.src = url
  await picture.decode().catch(() => {})
}
