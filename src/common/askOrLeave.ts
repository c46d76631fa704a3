import { weRequest, type Answer, type Params } from './requests'

/**
 * A question without whose answer the page has nothing to show: when it is refused, `leave` runs once the person has
 * read why. Rejects as soon as there is no answer.
 */
export const askOrLeave = <Data>(method: 'GET' | 'POST', route: string, params: Params, leave: () => void) =>
  new Promise<Answer<Data>>((resolve, reject) => {
    weRequest<Data>(method, route, params, resolve, leave, () => reject(undefined))
  })
