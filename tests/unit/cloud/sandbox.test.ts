// @vitest-environment node
import { expect, test } from 'vitest'
import { runFunction } from '~service/cloud/sandbox'
import { CLOUD_FUNCTION_TEMPLATE } from '@/api/apps/cloud'

/**
 * The input travels as JSON text, and the code finds it parsed as `input`.
 */
const run = (code: string) => runFunction(code, '{"n":2,"名":"值"}')
/**
 * The limits on memory and time run in real time here, so these tests need longer than the usual
 * timeout.
 */
const patient = { timeout: 60_000 }

// The second case ends in a comment without a line feed, which must not swallow whatever is put
// after the code. The third has a rejection nobody handles and the word import inside a string;
// neither may stop it.
test.each([
  [CLOUD_FUNCTION_TEMPLATE, { n: 2, 名: '值' }],
  ['return await Promise.resolve(input.n * 21) // no line feed', 42],
  ['Promise.reject(1); const important = "import x"; return important', 'import x'],
  ['return [typeof process, typeof require, typeof fetch, typeof Buffer]', Array(4).fill('undefined')],
])('runs %j', patient, async (code, value) => {
  expect(await run(code)).toEqual({ value, milliseconds: expect.any(Number) })
})

// Two cases accept either of two messages, because it is not fixed which limit is reached first.
// The `EvalError` cases reach for a function constructor through different objects, down to errors
// caught at the end of the stack.
test.each([
  ['return (', '语法错误'],
  ['throw new Error("库存不足")', '库存不足'],
  ['await new Promise(() => {})', '没有返回'],
  ['for (;;);', '超时'],
  ['await 0; for (;;);', '超时'],
  ['for (;;) await 0', '超时'],
  ['return { toJSON() { for (;;); } }', '超时'],
  ['const all = []; for (;;) all.push(Array(1e6).fill(1))', /内存|超时/],
  ['const all = Array.from({ length: 40 }, () => new Uint8Array(1e7).fill(1)); for (;;);', /内存|Uint8Array/],
  ['return this.constructor.constructor("return process")().pid', 'EvalError'],
  ['return input.constructor.constructor("return process")().pid', 'EvalError'],
  ['return (async () => {}).constructor("return process")()', 'EvalError'],
  ['return import("node:fs").catch(error => error.constructor.constructor("return process")().pid)', '语法错误'],
  [
    `const caught = []; const dive = () => { try { new Error().stack; dive() } catch (error) { caught.push(error) } }; dive()
    return caught.map(error => error.constructor.constructor("return process")().pid)`,
    'EvalError',
  ],
])('ends %j', patient, async (code, error) => {
  expect((await run(code)).error).toMatch(error)
})

test('many calls at once run two at a time, and all of them finish', patient, async () => {
  const outcomes = await Promise.all(
    Array.from({ length: 6 }, () =>
      run('const start = Date.now(); while (Date.now() < start + 300); return [start, Date.now()]'),
    ),
  )
  const spans = outcomes.map(({ value }) => value as [number, number])
  // The number of overlapping spans can only rise where one starts, so counting at the starts
  // finds the maximum. A span that ends in the same millisecond is not counted.
  const overlaps = spans.map(([moment]) => spans.filter(([start, end]) => start <= moment && moment < end).length)
  expect(Math.max(...overlaps)).toBeLessThanOrEqual(2)
})
