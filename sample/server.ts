import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Connect } from 'vite'
import { createLivelyBackend } from './backend.ts'
import { drawDefaultImage } from './defaultImages.ts'
import { drawIcon } from './icons.ts'
import { playMedia, sendMedia } from './media.ts'
import { drawPicture, drawTile } from './pictures.ts'
import type { UploadedFile } from './theme.ts'
import { UPLOADS } from './themes/uploads.ts'

const BASE = 'http://localhost'
const API = '/web/index.php'
/** The back end's own pictures lie in several places. */
const DEFAULT_IMAGES = /^\/web\/(?:images|uploads\/static\/image|assets\/store\/img\/default\/we)\//

const readBody = async (request: IncomingMessage) => {
  const parts: Buffer[] = []
  for await (const part of request) parts.push(part as Buffer)
  return Buffer.concat(parts)
}

/** Fields and the file of a form, whichever way it was encoded. */
const readForm = async (request: IncomingMessage) => {
  const type = request.headers['content-type'] ?? ''
  const body = await readBody(request)
  if (!type.startsWith('multipart/form-data')) {
    return { params: Object.fromEntries(new URLSearchParams(body.toString())) }
  }
  const form = await new Response(new Uint8Array(body), { headers: { 'content-type': type } }).formData()
  const params: Record<string, string> = {}
  let file
  for (const [key, value] of form) {
    if (typeof value === 'string') params[key] = value
    else file = { name: value.name, type: value.type, bytes: Buffer.from(await value.arrayBuffer()) }
  }
  return { params, file }
}

const send = (response: ServerResponse, type: string, body: string | Buffer) => {
  response.setHeader('content-type', type)
  response.end(body)
}

/** The sample shop behind the same address as the app. */
export const sampleMiddleware = (answer = createLivelyBackend()): Connect.NextHandleFunction => {
  return async (request, response, next) => {
    // Some requests name no address, like "//".
    if (!URL.canParse(request.url ?? '', BASE)) return next()
    const address = new URL(request.url ?? '', BASE)
    try {
      const { pathname } = address
      const drawing = DEFAULT_IMAGES.test(pathname)
        ? drawDefaultImage(pathname.replace(DEFAULT_IMAGES, ''))
        : (drawPicture(address) ?? drawIcon(address) ?? drawTile(address))
      if (drawing) {
        response.setHeader('cache-control', 'max-age=3600')
        return send(response, 'image/svg+xml', drawing)
      }
      const media = playMedia(address)
      if (media) return sendMedia(request, response, media.type, media.body)
      if (pathname.startsWith(UPLOADS)) {
        const { data } = answer('sample/upload', { params: { id: pathname.slice(UPLOADS.length) } })
        const file = data as UploadedFile | null
        return file ? send(response, file.type, file.bytes) : next()
      }
      if (pathname === '/sample/scan') {
        const { msg } = answer('sample/scan', { params: Object.fromEntries(address.searchParams) })
        return send(response, 'text/html; charset=utf-8', `<title>核销</title><h1 align="center">${msg}</h1>`)
      }
      if (pathname === '/sample/paid') {
        answer('sample/paid', { params: Object.fromEntries(address.searchParams) })
        return response.end()
      }
      if (pathname !== API) return next()
      const query = Object.fromEntries(address.searchParams)
      const route = (query.s ?? '').replace(/^\/?api\//, '')
      const isPost = request.method === 'POST'
      const form = isPost ? await readForm(request) : { params: {} }
      const origin = `http://${request.headers.host}`
      const envelope = answer(route, { ...form, params: { ...query, ...form.params }, isPost, origin })
      send(response, 'application/json; charset=utf-8', JSON.stringify(envelope))
    } catch (error) {
      next(error)
    }
  }
}
