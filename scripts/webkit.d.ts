export function hasWebKit(): boolean
