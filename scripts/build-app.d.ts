export function buildApp(folder: string, pages?: string[]): Promise<unknown>
