import { drawing } from './clay'
import { mascot } from './mascot'

export const announcing = () => drawing(600, mascot({ eyes: 'happy', mouth: 'laugh', left: 'wave' }))
export const updating = () => drawing(600, mascot({ left: 'front', right: 'front' }))
export const standing = () => drawing(300, mascot({ left: 'wave' }))
export const portrait = () => drawing(300, mascot(), [60, -6, 280, 280])
export const lookingAway = () => drawing(480, mascot({ eyes: 'closed', mouth: 'small', left: 'eyes', right: 'eyes' }))
export const welcoming = () => drawing(480, mascot({ eyes: 'happy', mouth: 'laugh', left: 'wave', right: 'rest' }))
export const celebrating = () => drawing(480, mascot({ eyes: 'happy', mouth: 'laugh', left: 'up', right: 'up' }))
export const developer = () => drawing(480, mascot())
export const reseller = () => drawing(480, mascot())
