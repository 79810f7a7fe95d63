/*
 * Checks that the app mode is kept in two places, local storage and the device store, and that
 * either can supply it. A valid value in local storage wins; an absent or unknown one falls back
 * to the mirror.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { deviceStore } from '@/platform/device-store'
import { storage } from '@/platform/storage'
import { appModeRoute, getAppMode, saveAppMode } from '@/utils/account/app-mode'

beforeEach(() => {
  localStorage.clear()
  // Clearing local storage doesn't empty the device store, so a mode would leak into the next
  // test.
  deviceStore.set('norv_app_mode', '')
})
afterEach(() => vi.restoreAllMocks())

test.each([
  ['developer', '', 'developer'],
  [' Agent ', '', 'agent'],
  ['"agent"', 'developer', 'agent'],
  ['admin', '', ''],
  ['admin', 'agent', 'agent'],
  [undefined, 'developer', 'developer'],
  [undefined, '', ''],
])("%j in local storage and %j in the phone's store read as %j", (stored, mirrored, mode) => {
  if (stored) localStorage.setItem('norv_app_mode', stored)
  deviceStore.set('norv_app_mode', mirrored)
  expect(getAppMode()).toBe(mode)
  // What the mirror gave back is found in local storage from then on.
  deviceStore.set('norv_app_mode', '')
  expect(getAppMode()).toBe(mode)
})

test('a mode outlives the clearing of local storage', () => {
  expect(saveAppMode('agent')).toBe(true)
  localStorage.clear()
  expect(getAppMode()).toBe('agent')
  expect(appModeRoute()).toBe('/pages/agent/kami')
  expect(appModeRoute('developer')).toBe('/pages/login/login')
})

test('a mode that could not be stored is not reported as saved', () => {
  saveAppMode('agent')
  // With the write refused, the mirror must not move on alone: both failed saves leave "agent" in
  // force.
  vi.spyOn(storage, 'set').mockReturnValue(false)
  expect(saveAppMode('developer')).toBe(false)
  expect(saveAppMode('admin')).toBe(false)
  expect(getAppMode()).toBe('agent')
})
