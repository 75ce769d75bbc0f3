import type { LibraryProject } from '@pages/foundation/data/library/project-lists'
import { useUpdateProject } from '@pages/foundation/data/projects/projects'
import { buttonVariants } from '@pages/foundation/kit/button'
import { ColorPickerButton } from '@pages/foundation/kit/color/color-picker-button'
import { ColorSwatch } from '@pages/foundation/kit/color/color-swatch'
import { MadeOnPress } from '@pages/foundation/kit/popups/made-on-press'
import { reportFailure } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'
import { normalizeHexColor } from '@themes/color/hex'
import { useState } from 'react'

type ProjectColorFieldProps = { readonly project: Pick<LibraryProject, 'id' | 'color'> }

const NO_COLOR = '#6b7280'
const BUTTON_CLASS = buttonVariants({ variant: 'outline', size: 'iconSm' })

export function ProjectColorField({ project }: ProjectColorFieldProps) {
  const { t } = useTranslation()
  const color = normalizeHexColor(project.color ?? '') ?? NO_COLOR
  return (
    <MadeOnPress
      data-slot="button"
      className={BUTTON_CLASS}
      aria-label={t('projectCard.changeColor')}
      aria-haspopup="dialog"
      title={color}
      made={<UsedField project={project} />}
    >
      <ColorSwatch color={color} />
    </MadeOnPress>
  )
}

/** Shows a choice at once, before it is stored. */
function UsedField({ project: { id, color } }: ProjectColorFieldProps) {
  const { t } = useTranslation()
  const { mutate: update } = useUpdateProject()
  const [shown, setShown] = useState({ given: color, color })
  if (shown.given !== color) setShown({ given: color, color })
  return (
    <ColorPickerButton
      compact
      ariaLabel={t('projectCard.changeColor')}
      value={shown.color || NO_COLOR}
      defaultColor={NO_COLOR}
      onChange={picked => {
        const chosen = picked || NO_COLOR
        setShown({ given: color, color: chosen })
        update({ id, color: chosen }, { onError: reportFailure })
      }}
    />
  )
}
