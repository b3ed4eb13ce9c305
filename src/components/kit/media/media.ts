const KINDS = {
  image: ['jpg', 'jpeg', 'png', 'gif', 'webp'],
  video: ['mp4', 'ogg', 'flv', 'avi', 'rmvb', 'mov', 'wmv'],
}

/** The kind of file, by its extension; undefined when unknown. */
export function getFileType(url: string | null | undefined) {
  const [path] = String(url ?? '').split(/[?#]/)
  const extension = /\.(\w+)$/.exec(path)?.[1].toLowerCase() ?? ''
  return (['image', 'video'] as const).find((kind) => KINDS[kind].includes(extension))
}
