/*
 * Shows icons by name, list rows that carry an icon, and the picker that chooses one. IconDisplay
 * gets nothing but a string, or no icon at all, where an optional type can say what kind of thing
 * lacks one. The rows run through their states by props, with held supplying the hover look. Only
 * the picker is tied to state.
 */
import { IconDisplay } from '@pages/foundation/icons/icon-display'
import { CreateListItem, IconListItem } from '@pages/foundation/icons/icon-list-item'
import { IconPicker } from '@pages/foundation/icons/icon-picker'
import { useState } from 'react'
import { held, Specimen } from '../specimen'

/**
 * The names differ in form on purpose of the sample: some are bare, some end in Icon, and one has
 * a prefix with a colon and a path. They double as React keys, so no name may appear twice.
 */
const oneOfEachSet = [
  'BookOpenText',
  'AppleCore',
  'CubeIcon',
  'PhFeatherIcon',
  'GameIcon:collection/crossed-swords',
]

export function Icons() {
  // Changes with a pick in the picker and nowhere else: onIconReset is an empty function, so a
  // reset leaves the choice as it was.
  const [icon, setIcon] = useState('BookOpenText')
  return (
    <>
      <Specimen name="Icons of all sets, and those of things without one">
        <div className="flex gap-3">
          {oneOfEachSet.map(name => (
            <IconDisplay key={name} icon={name} size={20} />
          ))}
          <IconDisplay size={20} />
          <IconDisplay size={20} type="folder" />
        </div>
      </Specimen>
      <Specimen name="Rows with an icon">
        <div className="grid">
          <IconListItem icon={<IconDisplay icon="Anchor" />}>At rest</IconListItem>
          <IconListItem icon={<IconDisplay icon="Anchor" />} withChevron {...held('hover')}>
            Under the pointer
          </IconListItem>
          <IconListItem icon={<IconDisplay icon="Anchor" />} active showActiveCheck>
            The current choice
          </IconListItem>
          <IconListItem icon={<IconDisplay icon="Anchor" />} role="switch" switchChecked>
            Switched on
          </IconListItem>
          <IconListItem icon={<IconDisplay icon="Anchor" />} disabled trailing="12">
            Out of reach
          </IconListItem>
          <CreateListItem label="New type" onClick={() => {}} />
        </div>
      </Specimen>
      <Specimen name="Icon picker">
        <div className="popup w-fit">
          <IconPicker selectedIcon={icon} onIconSelect={setIcon} onIconReset={() => {}} />
        </div>
      </Specimen>
    </>
  )
}
