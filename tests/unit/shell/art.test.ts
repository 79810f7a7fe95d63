// @vitest-environment node
import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { maps } from '../../../art/maps'
import { pictures } from '../../../art/pictures'
import { sounds, tune } from '../../../art/sounds'

test('every picture and sound that the app names exists', () => {
  const sources = import.meta.glob<string>('/src/**/*.{ts,vue,css}', { query: '?raw', import: 'default', eager: true })
  const missing = Object.entries(sources).flatMap(([file, text]) =>
    [...text.matchAll(/\/static\/[\w./-]+\.\w+/g)]
      .filter(([path]) => !pictures[path] && !sounds[path] && !maps[path] && !existsSync(`public${path}`))
      .map(([path]) => `${path} in ${file}`),
  )
  expect(missing).toEqual([])
})

test("no table draws over another's picture", () => {
  const tables = import.meta.glob<string>('/art/pictures/*.ts', { query: '?raw', import: 'default', eager: true })
  const paths = Object.values(tables).flatMap(text => text.match(/'\/static\/[^']+':/g) ?? [])
  expect(paths.filter((path, place) => paths.indexOf(path) < place)).toEqual([])
})

test('every picture can be drawn', { timeout: 60_000 }, () => {
  for (const draw of Object.values(pictures)) expect(draw()).toMatch(/^<svg [^]*<\/svg>$/)
})

test('a tune begins anew without a seam', () => {
  const samples = new Int16Array(tune(7).buffer, 44)
  const steps = Array.from(samples, (sample, i) => Math.abs(sample - (samples.at(i - 1) ?? 0)))
  expect(steps[0]).toBeLessThanOrEqual(Math.max(...steps.slice(1, 2000)))
})
