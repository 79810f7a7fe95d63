/** A run of lines, each with its line feed. A block whose text is unchanged is not laid out again. */
export interface Block {
  key: number
  text: string
  count: number
}

const BLOCK_LINES = 40

let lastKey = 0

function cut(text: string): Block[] {
  const lines = text.split('\n').slice(0, -1)
  const blocks: Block[] = []
  for (let start = 0; start < lines.length; start += BLOCK_LINES) {
    const own = lines.slice(start, start + BLOCK_LINES)
    blocks.push({ key: ++lastKey, text: `${own.join('\n')}\n`, count: own.length })
  }
  return blocks
}

/**
 * Splits a text into blocks, reusing those before and after the change, so that a new line at the top re-renders only
 * one.
 */
export function cutIntoBlocks(text: string, before: readonly Block[] = []): Block[] {
  let rest = `${text}\n`
  // Slices are compared because `startsWith` and `endsWith` are slow over a long text.
  const head: Block[] = []
  for (const block of before) {
    if (rest.slice(0, block.text.length) !== block.text) break
    head.push(block)
    rest = rest.slice(block.text.length)
  }
  const tail: Block[] = []
  for (const block of before.slice(head.length).reverse()) {
    if (rest.slice(-block.text.length) !== block.text || (rest.at(-block.text.length - 1) ?? '\n') !== '\n') break
    tail.unshift(block)
    rest = rest.slice(0, -block.text.length)
  }
  // Edited blocks keep their keys, so they stay highlighted.
  const replaced = before.slice(head.length, before.length - tail.length)
  const changed = cut(rest).map((block, place) => ({ ...block, key: replaced[place]?.key ?? block.key }))
  return [...head, ...changed, ...tail]
}
