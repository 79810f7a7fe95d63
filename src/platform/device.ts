import { Capacitor } from '@capacitor/core'
import { Device } from '@capacitor/device'
import { Network } from '@capacitor/network'

export const isNative = Capacitor.isNativePlatform()
export const platformName = Capacitor.getPlatform() as 'android' | 'ios' | 'web'

/** The connection type, or 'none' when offline. */
export async function networkType(): Promise<string> {
  return (await Network.getStatus()).connectionType
}

export interface DeviceInfo {
  id: string
  platform: string
  osName: string
  system: string
}

/** A browser has no device id; the caller generates one. */
export async function deviceInfo(): Promise<DeviceInfo> {
  const info = await Device.getInfo()
  return {
    id: isNative ? (await Device.getId()).identifier : '',
    platform: isNative ? platformName : '',
    osName: info.operatingSystem === 'unknown' ? '' : info.operatingSystem,
    system: navigator.userAgent,
  }
}
