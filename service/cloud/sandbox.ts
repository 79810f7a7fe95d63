import { execFile, type ChildProcess } from 'node:child_process'
import { existsSync, readFile } from 'node:fs'

export type Outcome = { value?: unknown; error?: string; milliseconds: number }

const TIME_LIMIT_MS = 2000
const MEMORY_LIMIT_MB = 64
/** What Node needs beside the function's own memory. */
const OVERHEAD_MB = 32
const MOST_PROCESSES = 2

/** Buffers lie outside the heap and its limit. Where a process's memory can't be watched, functions get no buffers. */
const CAN_WATCH_MEMORY = existsSync('/proc/self/status')
const WITHOUT_BUFFERS =
  'for (const name of Object.getOwnPropertyNames(globalThis)) if (/.Array$|ArrayBuffer|WebAssembly/.test(name)) delete globalThis[name]'

/**
 * Runs in a process of its own. The function gets a fresh context into which nothing but text is handed, and out of which
 * nothing but text is taken: any object of ours would lead to `process` through its constructor. The context has its own
 * queue of promises, so the time limit also ends a loop behind an `await`.
 */
const RUNNER = String.raw`'use strict'
const vm = require('node:vm')
process.on('unhandledRejection', () => {})

function run({ code, input }) {
  const context = vm.createContext(Object.create(null), { codeGeneration: { strings: false, wasm: false }, microtaskMode: 'afterEvaluate' })
  const inside = script => script.runInContext(context, { timeout: ${TIME_LIMIT_MS}, displayErrors: false })
  ${CAN_WATCH_MEMORY ? '' : `inside(new vm.Script('${WITHOUT_BUFFERS}'))`}
  let script
  try {
    // import() would fail with an error of ours. Spelt with an escape the word is the same in a text, but no keyword.
    script = new vm.Script('var __outcome; (async function (input) {\n' + code.replaceAll('import', 'impor\\u0074') + '\n})(JSON.parse(' + JSON.stringify(input) + '))'
      + '.then(value => JSON.stringify({ value })).catch(error => JSON.stringify({ error: "执行出错：" + String(error) })).then(text => { __outcome = text })')
  }
  catch (error) {
    return { error: '语法错误：' + error.message }
  }
  try {
    inside(script)
    const outcome = inside(new vm.Script('__outcome'))
    return typeof outcome === 'string' ? JSON.parse(outcome) : { error: '函数没有返回：等待的 Promise 不会完成' }
  }
  catch {
    return { error: '执行超时：函数最多运行 ${TIME_LIMIT_MS / 1000} 秒' }
  }
}

let given = ''
process.stdin.setEncoding('utf8').on('data', piece => given += piece).on('end', () => {
  const start = performance.now()
  const outcome = run(JSON.parse(given))
  process.stdout.write(JSON.stringify({ ...outcome, milliseconds: Math.round((performance.now() - start) * 100) / 100 }))
})`

/** Should something of ours get in after all, it can neither be changed nor make code, and the process has no rights to use. */
const WALLS = [
  process.allowedNodeEnvironmentFlags.has('--permission') ? '--permission' : '--experimental-permission',
  '--disallow-code-generation-from-strings',
  '--frozen-intrinsics',
  `--max-old-space-size=${MEMORY_LIMIT_MB}`,
  '--no-warnings',
]

function watchMemory(child: ChildProcess) {
  const timer = setInterval(
    () =>
      readFile(`/proc/${child.pid}/status`, 'utf8', (_gone, status = '') => {
        if (Number(/RssAnon:\s*(\d+) kB/.exec(status)?.[1]) > (MEMORY_LIMIT_MB + OVERHEAD_MB) * 1024)
          child.kill('SIGKILL')
      }),
    10,
  )
  child.once('close', () => clearInterval(timer))
}

function runInProcess(code: string, input: string) {
  return new Promise<Outcome>(resolve => {
    const options = { env: {}, timeout: TIME_LIMIT_MS * 10, killSignal: 'SIGKILL', maxBuffer: 1 << 20 } as const
    const child = execFile(process.execPath, [...WALLS, '--eval', RUNNER], options, (failure, output) =>
      resolve(failure ? { error: '执行失败：函数占用的内存或返回的结果过大', milliseconds: 0 } : JSON.parse(output)),
    )
    if (CAN_WATCH_MEMORY) watchMemory(child)
    // A process that has died reports that above.
    child.stdin?.on('error', () => child.kill('SIGKILL')).end(JSON.stringify({ code, input }))
  })
}

let running = 0
const waiting: (() => void)[] = []

/** Runs a function's body with a JSON text as its `input`. While all processes are busy, calls wait in line. */
export async function runFunction(code: string, input: string) {
  if (running < MOST_PROCESSES) running++
  else await new Promise<void>(start => waiting.push(start))
  try {
    return await runInProcess(code, input)
  } finally {
    const next = waiting.shift()
    if (next) next()
    else running--
  }
}
