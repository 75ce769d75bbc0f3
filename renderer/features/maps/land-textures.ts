/*
 * Collects the land tiles' URLs under short names. The type of valid names is derived from that
 * object, so a tile added there is accepted wherever the type is used.
 */
import grass from './generated/textures/grass.webp'
import marsh from './generated/textures/marsh.webp'
import parchment from './generated/textures/parchment.webp'
import rock from './generated/textures/rock.webp'
import sand from './generated/textures/sand.webp'
import snow from './generated/textures/snow.webp'

/** URLs of seamless 512-pixel tiles, for `createPattern(image, 'repeat')`. */
export const landTextureUrls = { grass, sand, snow, rock, marsh, parchment }

export type LandTexture = keyof typeof landTextureUrls
