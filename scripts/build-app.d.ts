export function buildApp(
  folder: string,
  pages?: string[],
  settings?: Record<string, string>,
): Promise<unknown>
