import { readFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { extname, join, normalize } from 'node:path'
import { gzipSync } from 'node:zlib'
import type { Connect } from 'vite'

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.json': 'application/json',
}

/** Serves the built web files of a folder, compressed as a web server does, and asks `first` before them. */
export const serve = async (folder: string, first: Connect.NextHandleFunction = (_, __, next) => next()) => {
  const packed = new Map<string, Promise<Buffer>>()
  const readPacked = (file: string) => {
    const known = packed.get(file) ?? readFile(join(folder, file)).then((bytes) => gzipSync(bytes))
    packed.set(file, known)
    return known
  }
  const server = createServer((request, response) => {
    first(request, response, async (error?: unknown) => {
      if (error) console.error(error)
      const path = normalize(decodeURIComponent(new URL(request.url ?? '/', 'http://localhost').pathname))
      const file = path.endsWith('/') ? `${path}index.html` : path
      try {
        if (error) throw error
        const body = await readPacked(file)
        const type = TYPES[extname(file)] ?? 'application/octet-stream'
        // Names in `assets` change with what they hold.
        const age = file.startsWith('/assets/') ? 31_536_000 : 0
        const headers = {
          'content-type': type,
          'content-encoding': 'gzip',
          'cache-control': `max-age=${age}`,
        }
        response.writeHead(200, headers).end(body)
      } catch {
        response.writeHead(error ? 500 : 404).end()
      }
    })
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const close = () => {
    server.close()
    server.closeAllConnections()
  }
  return { address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`, close }
}
