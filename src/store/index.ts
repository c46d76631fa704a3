import { createStore, type Store } from 'vuex'
import { isPhone } from '@/platform/system'
import { actions } from './actions'
import { getters } from './getters'
import { modules, type ModuleActions, type ModuleMutations, type ModuleState } from './modules'
import { mutations } from './mutations'
import { createState, type State } from './state'

type Tail<F> = F extends (first: never, ...rest: infer Rest) => unknown ? Rest : never
type Mutations = typeof mutations & ModuleMutations
type Actions = typeof actions & ModuleActions

/** The store with its names: a misspelt mutation, action or getter does not compile. */
export interface AppStore extends Omit<Store<State & ModuleState>, 'commit' | 'dispatch' | 'getters'> {
  readonly getters: { readonly [Name in keyof typeof getters]: ReturnType<(typeof getters)[Name]> }
  commit<Name extends keyof Mutations>(name: Name, ...payload: Tail<Mutations[Name]>): void
  dispatch<Name extends keyof Actions>(
    name: Name,
    ...payload: Tail<Actions[Name]>
  ): Promise<Awaited<ReturnType<Actions[Name]>>>
}

const vuex = createStore({
  state: createState,
  getters,
  mutations,
  actions,
  modules,
})

export const store = vuex as unknown as AppStore

/** Another window of the browser has stored who is logged in. */
export const restoreUser = () => {
  const { token, userInfo, refereeId } = createState()
  Object.assign(vuex.state, { token, userInfo, refereeId })
}

/** On a phone the stored values can be read only after the start. Others hold the state: it stays the same object. */
export const restoreState = () => {
  if (isPhone()) Object.assign(vuex.state, createState())
}
