const KINDS = {
  image: ['jpg', 'jpeg', 'png', 'gif', 'webp'],
  video: ['mp4', 'ogg', 'flv', 'avi', 'rmvb', 'mov', 'wmv'],
}

/** What a file is, by the last extension of its path; nothing when that does not tell. */
export function getFileType(url: string | null | undefined) {
  const [path] = String(url ?? '').split(/[?#]/)
  const extension = /\.(\w+)$/.exec(path)?.[1].toLowerCase() ?? ''
  return (['image', 'video'] as const).find((kind) => KINDS[kind].includes(extension))
}
