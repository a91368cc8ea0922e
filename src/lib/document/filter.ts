import type { Control } from './definition'

export const boundsOf = (name: string) => [name + 'Start', name + 'End']

/** What a filter sends: its codes and typed texts, and the two bounds of its dates. */
export const sentBy = (filter: Record<string, Control>) =>
  Object.values(filter).flatMap(({ kind, name, code }) => (kind === 'dates' ? boundsOf(name) : [code ?? name]))
