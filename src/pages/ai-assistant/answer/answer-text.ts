import { h, type FunctionalComponent, type VNode } from 'vue'

type Run = VNode | string

const withCode = (text: string): Run[] =>
  text.split(/`([^`]+)`/).map((piece, place) => (place % 2 ? h('code', { class: 'ai-inline-code' }, piece) : piece))

/** Bold text may hold code; asterisks inside code are just that. */
const withMarks = (line: string): Run[] =>
  line
    .split(/(`[^`]+`|\*\*[^*]+\*\*)/)
    .flatMap((piece, place) =>
      place % 2 && piece.startsWith('**') ? h('strong', withCode(piece.slice(2, -2))) : withCode(piece),
    )

function drawLine(line: string) {
  const heading = /^###\s+(.+)/.exec(line)?.[1]
  if (heading) return h('div', { class: 'ai-heading' }, withMarks(heading))
  const item = /^(?:[-*•]|\d+[.)])\s+(.+)/.exec(line)?.[1]
  if (item) return h('div', { class: 'ai-list-item' }, [h('span', '•'), h('div', withMarks(item))])
  return h('div', { class: line.trim() ? 'ai-line' : 'ai-gap' }, withMarks(line))
}

/** An answer's prose, rendered as text only: no HTML comes from the answer. */
const AnswerText: FunctionalComponent<{ text: string }> = ({ text }) => h('div', text.split('\n').map(drawLine))
AnswerText.props = ['text']

export default AnswerText
