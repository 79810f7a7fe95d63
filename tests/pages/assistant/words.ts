/*
 * Gives the assistant's tests their common words for reaching parts of the page, asking questions
 * and reading what the service holds for the first account. Opening and choosing wait until the
 * dialog is gone, so that the next tap meets the page itself.
 */
import type { Locator } from '@playwright/test'
import { deskOf } from '../../../service/assistant/state'
import { expect, type App } from '../app'

export const ASSISTANT = '/pages/ai-assistant/ai-assistant'

/**
 * Looked up anew at each call, so a test can poll it for changes.
 */
export const desk = (app: App) => deskOf(app.service.world, app.service.world.accounts[0]!)
export const composer = (app: App) => app.top.getByRole('textbox', { name: /^发消息给/ })
export const dialog = (app: App, name: string) => app.page.getByRole('dialog', { name })
export const said = (app: App, text: string | RegExp) => expect(app.page.getByText(text).first()).toBeVisible()

/** Opens the page and waits until the cloud's conversations are there. */
export async function openAssistant(app: App, stored: Record<string, unknown> = {}) {
  await app.openSignedIn(ASSISTANT, stored)
  await app.tap('历史对话')
  // The fourth entry shows that the cloud's list has arrived; without this wait a test could act
  // on an empty history.
  await expect(app.top.getByRole('listitem').nth(3)).toBeVisible()
  await app.choose('关闭')
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
}

export async function ask(app: App, question: string) {
  await composer(app).fill(question)
  await app.tap('发送')
}

export async function openConversation(app: App, title: RegExp) {
  await app.tap('历史对话')
  await app.choose(title)
  await expect(app.page.getByRole('dialog')).toHaveCount(0)
}

/** Holds a message, also under a passing toast, and chooses from its menu. */
export async function press(app: App, message: Locator, entry: string) {
  // The event goes straight to the bubble, whatever lies above it. No pointerup follows, so the
  // press lasts until the menu appears.
  await message.locator('.ai-bubble').dispatchEvent('pointerdown', { isPrimary: true })
  await app.page.getByRole('menuitem', { name: entry }).click()
}
