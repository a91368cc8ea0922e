import { h } from 'vue'
import type { FunctionalComponent } from 'vue'

/** A text whose numbers, dates and codes stay in one piece: a browser would break them at their hyphens. */
const Unbroken: FunctionalComponent<{ text: unknown }> = ({ text }) => {
  const pieces = String(text ?? '').split(/([!-~]*\w[-/]\w[!-~]*)/)
  return pieces.map((piece, index) => {
    if (piece.length < 25) return index % 2 ? h('span', { class: 'whole' }, piece) : piece
    // What is longer than a row, such as the number of a bank draft, has to break somewhere.
    return piece.split(/([!-~]{24})/).map((part, at) => (at % 2 ? [part, h('wbr')] : part))
  })
}
Unbroken.props = ['text']
export default Unbroken
