/*
 * Checks how a failed start is sorted, first from the kind of transport error and then from the
 * config that the service sent.
 */
import { expect, test } from 'vitest'
import { TransportFailure } from '@/platform/http'
import { failureIn, failureOf } from '@/utils/app/start-failure'

test("a missing answer tells the phone's fault from the service's", () => {
  expect(
    (['timeout', 'abort', 'offline', 'unreachable'] as const).map(kind => failureOf(new TransportFailure(kind))),
  ).toEqual(['local', 'local', 'local', 'network'])
})

// The order of the checks shows here: "db_error" outranks "maintain", and "maintain" outranks
// `running: false`.
test.each([
  [{ running: true }, undefined],
  [{ running: '1', status: 'anything' }, undefined],
  [{ running: true, server_status: 'db_error', status: 'maintain' }, 'db'],
  [{ running: false, status: 'maintain' }, 'maintain'],
  [{ running: true, status: 'stop' }, 'stop'],
  [{ running: '0' }, 'stop'],
  [{}, 'stop'],
])('%j means %s', (config, failure) => expect(failureIn(config)).toBe(failure))
