import { start } from './start'

// Set by index.html, which then shows a message in place of the app.
if (!(globalThis as { isOutdated?: boolean }).isOutdated) void start()
