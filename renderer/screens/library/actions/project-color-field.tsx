import { ColorPickerButton } from '@pages/foundation/kit/color/color-picker-button'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'

const NO_COLOR = '#6b7280'

interface ProjectColorFieldProps {
  color: string | null
  onChange: (color: string) => void
}

/** Shows a choice at once, before it is stored. */
export function ProjectColorField({ color, onChange }: ProjectColorFieldProps) {
  const { t } = useTranslation()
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
        onChange(chosen)
      }}
    />
  )
}
