/** A picture or file as a base64 data text, as canvases and uploads take it. */
export async function fetchAsDataUrl(url: string): Promise<string> {
  const file = await (await fetch(url)).blob()
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(reader.result as string)
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
}

/** Keeps a picture for the rest of this run, at the address that it answers with; rejects what is no picture. */
export async function keepPicture(dataUrl: string): Promise<string> {
  const picture = new Image()
  picture.src = dataUrl
  await picture.decode()
  return URL.createObjectURL(await (await fetch(dataUrl)).blob())
}
