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
 * A question without whose answer the page has nothing to show: when it is refused, `leave` runs once the person has
 * read why. After any other failure the page stays and may ask again. Rejects as soon as there is no answer.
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
