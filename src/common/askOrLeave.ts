import {
  failureIn,
  weRequest,
  type Answer,
  type Params,
  type RawAnswer,
  type SendOptions,
  type TransportFailure,
} from './requests'
import { isRecord } from './values'

/**
 * Asks for what a page can't do without. After a refusal, `leave` runs once the person has read why; after a lost
 * connection the page stays and may ask again. Rejects at once in both cases.
 */
export const askOrLeave = <Data>(
  method: 'GET' | 'POST',
  route: string,
  params: Params,
  leave: () => void,
  options?: SendOptions,
) =>
  new Promise<Answer<Data>>((resolve, reject) => {
    const onFail = ({ data }: { data: unknown }) => {
      if (isRecord(data) && data.code === 0) leave()
    }
    const end = (report: RawAnswer | TransportFailure) => reject(failureIn(report))
    weRequest<Data>(method, route, params, resolve, onFail, end, options)
  })
