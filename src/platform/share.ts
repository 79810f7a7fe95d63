import { Share } from '@capacitor/share'

/** Opens the system's share sheet; tells whether it could. */
export async function share(content: { title?: string, text?: string, url?: string, files?: string[] }): Promise<boolean> {
  if (!(await Share.canShare()).value) return false
  try {
    await Share.share(content)
    return true
  }
  catch (error) {
    // Closing the sheet is no failure.
    return /cancel|abort/i.test(String(error))
  }
}
