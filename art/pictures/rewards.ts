/*
 * Maps picture paths to the drawings for check-ins, the farm, prize draws and their banners. Farm
 * pictures come from one drawing module and the rest from another, with two glyphs for the gift
 * icons.
 */
import * as farm from '../drawings/farm.ts'
import { duotone } from '../drawings/glyphs.ts'
import * as reward from '../drawings/rewards.ts'

/**
 * Things that change state have one picture for each state, such as the closed and open chest or
 * the empty, growing and ripe plot. The wheel's rim and pointer are separate entries, as are the
 * broken egg and its cap. A new state needs a drawing and its own path here.
 */
export const rewards = {
  // The check-in and the platform's gifts
  '/static/res/ip/qiandao.webp': reward.checkingIn,
  '/static/res/rewards/chest.webp': reward.closedChest,
  '/static/res/rewards/chest-open.webp': reward.openChest,
  '/static/res/tubiao/gift.svg': duotone('gift'),
  '/static/res/tubiao/opgift.svg': duotone('package-open'),

  // The farm
  '/static/res/rewards/farmer.webp': farm.farming,
  '/static/res/rewards/farm.webp': farm.farmLand,
  '/static/res/rewards/plot-empty.webp': farm.emptyPlot,
  '/static/res/rewards/plot-growing.webp': farm.growingPlot,
  '/static/res/rewards/plot-ripe.webp': farm.ripePlot,

  // The stages of a draw
  '/static/res/rewards/box.webp': reward.blindBox,
  '/static/res/rewards/card.webp': reward.cardBack,
  '/static/res/rewards/wheel-rim.webp': reward.wheelRim,
  '/static/res/rewards/wheel-pointer.webp': reward.wheelPointer,
  '/static/res/rewards/egg.webp': reward.wholeEgg,
  '/static/res/rewards/egg-broken.webp': reward.brokenEgg,
  '/static/res/rewards/egg-cap.webp': reward.eggCap,
  '/static/res/rewards/hammer.webp': reward.hammer,

  // Prizes and banners that an activity may name
  '/static/res/rewards/coins.webp': reward.coins,
  '/static/res/rewards/cards.webp': reward.cards,
  '/static/res/rewards/star.webp': reward.starCoin,
  '/static/res/rewards/gem.webp': reward.gem,
  '/static/res/rewards/capsule.webp': reward.capsule,
  '/static/res/rewards/crown.webp': reward.memberCrown,
  '/static/res/rewards/banner-box.webp': reward.boxBanner,
  '/static/res/rewards/banner-checkin.webp': reward.checkinBanner,
  '/static/res/rewards/banner-farm.webp': farm.farmBanner,
}
