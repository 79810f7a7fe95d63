import { h, type FunctionalComponent } from 'vue'
import { markWord, type Highlighter, type Token } from './highlight'

interface Props {
  key?: number
  id: number
  text: string
  /** The number of the first line while the block is near the screen, else 0. */
  first: number
  highlight?: Highlighter
  mark: string
  currentLine?: number
}

const drawToken = ({ text, type, marked }: Token) =>
  marked ? h('mark', text) : type ? h('span', { class: `syntax-${type}` }, text) : text

/**
 * Near the screen each line is a highlighted row with its number. Far from it the block is plain text, which wraps the
 * same and so has the same height.
 */
const CodeBlock: FunctionalComponent<Props> = ({
  id,
  text,
  first,
  highlight = line => [{ text: line }],
  mark,
  currentLine,
}) =>
  h(
    'div',
    { class: 'code-block', 'data-key': id },
    first === 0
      ? text
      : text
          .split('\n')
          .slice(0, -1)
          .map((line, place) =>
            h(
              'div',
              { class: ['code-line', { 'is-current': first + place === currentLine }], 'data-line': first + place },
              [...markWord(highlight(line), mark).map(drawToken), '\n'],
            ),
          ),
  )
CodeBlock.props = ['id', 'text', 'first', 'highlight', 'mark', 'currentLine']

export default CodeBlock
