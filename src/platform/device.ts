import { Capacitor } from '@capacitor/core'
import { Device } from '@capacitor/device'
import { Network } from '@capacitor/network'

export const isNative = Capacitor.isNativePlatform()
export const platformName = Capacitor.getPlatform() as 'android' | 'ios' | 'web'

/** 'none' when the phone has no network at all, else what carries it. */
export async function networkType(): Promise<string> {
  return (await Network.getStatus()).connectionType
}

export interface DeviceInfo { id: string, platform: string, osName: string, system: string }

/** A browser knows no device id; the caller makes one of its own. */
export async function deviceInfo(): Promise<DeviceInfo> {
  const info = await Device.getInfo()
  return {
    id: isNative ? (await Device.getId()).identifier : '',
    platform: isNative ? platformName : '',
    osName: info.operatingSystem === 'unknown' ? '' : info.operatingSystem,
    system: navigator.userAgent,
  }
}
