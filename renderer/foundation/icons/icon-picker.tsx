import { lazy, Suspense } from 'react'
import type { IconPickerProps } from './picker/icon-picker-panel'

const IconPickerPanel = lazy(async () => ({
  default: (await import('./picker/icon-picker-panel')).IconPickerPanel,
}))

/** Chooses an icon out of thousands, whose names load when a picker is first opened. */
export const IconPicker = (props: IconPickerProps) => (
  <Suspense fallback={null}>
    <IconPickerPanel {...props} />
  </Suspense>
)
