/*
 * Defines the sprite categories once, as the keys of an icon table, and derives the types and the
 * display list from it. The position of a category in that list also decides where its library
 * sprites are sorted in the catalog.
 */
import BirdIcon from '@hugeicons/core-free-icons/BirdIcon'
import Castle02Icon from '@hugeicons/core-free-icons/Castle02Icon'
import ChurchIcon from '@hugeicons/core-free-icons/ChurchIcon'
import City01Icon from '@hugeicons/core-free-icons/City01Icon'
import CompassIcon from '@hugeicons/core-free-icons/CompassIcon'
import Factory01Icon from '@hugeicons/core-free-icons/Factory01Icon'
import Flag02Icon from '@hugeicons/core-free-icons/Flag02Icon'
import GridViewIcon from '@hugeicons/core-free-icons/GridViewIcon'
import KnightShieldIcon from '@hugeicons/core-free-icons/KnightShieldIcon'
import MountainIcon from '@hugeicons/core-free-icons/MountainIcon'
import PineTreeIcon from '@hugeicons/core-free-icons/PineTreeIcon'
import SailboatOffshoreIcon from '@hugeicons/core-free-icons/SailboatOffshoreIcon'
import SkullIcon from '@hugeicons/core-free-icons/SkullIcon'
import { i18n } from '@pages/foundation/texts/i18n'

/**
 * The order of the keys is the display order. 'all' has to stay first, and 'mountains' next,
 * because the catalog puts the mountain sprites ahead of the library.
 */
const icons = {
  all: GridViewIcon,
  mountains: MountainIcon,
  nature: PineTreeIcon,
  settlements: City01Icon,
  buildings: Castle02Icon,
  sacred: ChurchIcon,
  dungeons: SkullIcon,
  industry: Factory01Icon,
  props: Flag02Icon,
  creatures: BirdIcon,
  characters: KnightShieldIcon,
  vehicles: SailboatOffshoreIcon,
  marks: CompassIcon,
}

export type MapIconCategoryFilter = keyof typeof icons
/**
 * 'all' is a filter choice only, so a sprite cannot have it as its category.
 */
export type MapIconCategory = Exclude<MapIconCategoryFilter, 'all'>

/** In display order. `label` is in the interface language of the moment it is read. */
export const mapIconCategories = (Object.keys(icons) as MapIconCategoryFilter[]).map(value => ({
  value,
  icon: icons[value],
  // A getter, so that a change of language shows at the next read. Spreading or destructuring an
  // entry would keep the label of that moment.
  get label(): string {
    return i18n.t(`mapEditor.spriteCategories.${value}`)
  },
}))
