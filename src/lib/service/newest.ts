/** Of several questions about the same thing only the answer to the newest gets through; an overtaken one arrives as nothing. */
export function newest() {
  const turns = new Map<unknown, number>()
  return async <T>(question: Promise<T>, about?: unknown): Promise<T | undefined> => {
    const mine = (turns.get(about) ?? 0) + 1
    turns.set(about, mine)
    const answer = await question
    return mine === turns.get(about) ? answer : undefined
  }
}
