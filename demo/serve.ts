import { existsSync, readFileSync, statSync } from 'node:fs'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import { createSecureServer } from 'node:http2'
import type { AddressInfo } from 'node:net'
import { extname, join, normalize } from 'node:path/posix'
import { gzipSync } from 'node:zlib'
import { decode } from '../src/platform/pages/url'
import type { StoreEnv } from './routes'
import { createDemoStore } from './store'

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.jpg': 'image/jpeg',
  '.png': 'image/png',
  '.wasm': 'application/wasm',
}

interface Line {
  /** The delay of the store's responses in ms. The app's own files have none, as they are on the phone. */
  distance?: number
  /** Serves the app as a web server does, compressed and by HTTP/2: the file with its certificate and key. */
  certificate?: string
  /** Lets the browser cache the app's files, whose names change with their content. */
  keepsFiles?: boolean
}

const isText = (file: string) => !/\.(jpg|png|wasm)$/.test(file)

/** Serves a built app with a demo store of its own behind it, for tests and measurements. */
export async function serveShop(
  folder: string,
  env: StoreEnv,
  { distance = 0, certificate, keepsFiles }: Line = {},
) {
  let store = createDemoStore({ env })

  const fileOf = (url = '') => {
    const path = normalize(decode(url.split('?')[0]))
    const file = join(folder, path.endsWith('/') ? `${path}index.html` : path)
    return existsSync(file) && statSync(file).isFile() ? file : undefined
  }

  function listener(request: IncomingMessage, response: ServerResponse) {
    const respond = () =>
      store.handle(request, response, () => {
        const file = fileOf(request.url)
        if (!file) return response.writeHead(404).end()
        const isCompressed = certificate && isText(file)
        response.writeHead(200, {
          'Content-Type': TYPES[extname(file)] ?? 'application/octet-stream',
          ...(isCompressed && { 'Content-Encoding': 'gzip' }),
          ...(keepsFiles && file.includes('/assets/') && { 'Cache-Control': 'max-age=86400, immutable' }),
        })
        // An asynchronous read would queue behind the pictures that are being rendered, which use the same threads.
        const content = readFileSync(file)
        response.end(isCompressed ? gzipSync(content) : content)
      })
    if (distance && !fileOf(request.url)) setTimeout(() => void respond(), distance)
    else void respond()
  }
  const server = certificate
    ? createSecureServer({ key: certificate, cert: certificate }, listener as never)
    : createServer(listener)
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening))
  const { port } = server.address() as AddressInfo
  return {
    get store() {
      return store
    },
    /** Opens another store in place of this one, with the books that every store begins with. */
    restock: () => void (store = createDemoStore({ env })),
    address: `${certificate ? 'https' : 'http'}://localhost:${port}`,
    close: () => {
      if ('closeAllConnections' in server) server.closeAllConnections()
      server.close()
    },
  }
}
