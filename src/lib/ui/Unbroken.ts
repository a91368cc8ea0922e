import { h } from 'vue'
import type { FunctionalComponent } from 'vue'

/** A text whose numbers, dates and codes stay in one piece: a browser would break them at their hyphens. */
const Unbroken: FunctionalComponent<{ text: unknown }> = ({ text }) => {
  const pieces = String(text ?? '').split(/([!-~]*\w[-/]\w[!-~]*)/)
  // What is longer than a row has to break somewhere.
  return pieces.map((piece, index) => (index % 2 && piece.length < 25 ? h('span', { class: 'whole' }, piece) : piece))
}
Unbroken.props = ['text']
export default Unbroken
