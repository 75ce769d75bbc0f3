import { IconDisplay } from '../../icons/icon-display'
import {
  MultiCombobox,
  type MultiComboboxProps,
  type MultipleComboboxProps,
} from './multi-combobox'

const drawIcon = (name: string) => <IconDisplay icon={name} size={16} />

/** Chooses among things of the project, which have the icons that the writer gave them. */
export const SelectionCombobox = (props: MultiComboboxProps) => (
  <MultiCombobox {...props} renderIcon={drawIcon} />
)

type IconMultiComboboxProps = Omit<MultipleComboboxProps, 'onValuesChange'> & {
  onChange?: MultipleComboboxProps['onValuesChange']
}

/** The same for several at once. */
export const IconMultiCombobox = ({ onChange, ...props }: IconMultiComboboxProps) => (
  <SelectionCombobox multiple {...props} onValuesChange={onChange} />
)
