// A new number takes the place of the old one, which nobody wants to delete first. Heard here once, and not by each of the
// thousands of fields that a long form has.
const numberIn = ({ target }: Event) =>
  target instanceof HTMLInputElement && target.inputMode === 'decimal' ? target : undefined

addEventListener('focusin', event => numberIn(event)?.select())

/** The number that a tap has begun to type, until a key follows. */
let begun: HTMLInputElement | undefined
addEventListener('mousedown', event => {
  const input = numberIn(event)
  begun = input === document.activeElement ? undefined : input
})
addEventListener('input', () => (begun = undefined))
// iPhones put a caret there once that tap is over.
addEventListener('click', ({ target }) => {
  if (target === begun) setTimeout(() => begun?.selectionStart === begun?.selectionEnd && begun?.select())
})
