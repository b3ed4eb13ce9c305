/** Builds the app as for a release into a folder. */
export function buildApp(folder: string): Promise<unknown>
