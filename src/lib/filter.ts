import type { Control } from './definition'

/** What a filter sends: its codes and typed texts, and the two bounds of its dates. */
export const sentBy = (filter: Record<string, Control>) =>
  Object.values(filter).flatMap(({ kind, name, code }) => (kind === 'dates' ? ['billDateStart', 'billDateEnd'] : [code ?? name]))
