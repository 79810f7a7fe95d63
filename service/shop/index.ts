/*
 * Merges the handlers of five shop areas into one object for a world, where a later spread wins
 * over an earlier one, and serves the goods' pictures.
 */
import * as drawn from '../../art/drawings/goods'
import { paintedPictures } from '../system/painted'
import type { World } from '../world'
import { goods } from './goods'
import { invite } from './invitations'
import { leaderboard } from './leaderboard'
import { membership } from './membership'
import { prettyNumbers } from './numbers'

export const shop = (world: World) => ({
  ...goods(world),
  ...prettyNumbers(world),
  ...membership(world),
  ...leaderboard(world),
  ...invite(world),
})

export const goodsPictures = paintedPictures('goods', drawn)
