import { cgp, type CgpState } from './cgp'

/** Names of a namespaced module's members, as the store knows them. */
type Prefixed<Prefix extends string, Members> = {
  [Name in keyof Members as `${Prefix}/${Name & string}`]: Members[Name]
}

export interface ModuleState {
  cgp: CgpState
}
export type ModuleMutations = Prefixed<'cgp', (typeof cgp)['mutations']>
export type ModuleActions = Prefixed<'cgp', (typeof cgp)['actions']>

export const modules = { cgp }
