import { Tabs as Primitive } from '@base-ui/react/tabs'
import { mergeClassNames } from './class-names'
import { type PartProps, part } from './part'

interface TabsProps extends PartProps<typeof Primitive.Root> {
  variant?: 'default' | 'secondary'
}

export const Tabs = ({
  orientation = 'horizontal',
  variant = 'default',
  className,
  ...props
}: TabsProps) => (
  <Primitive.Root
    data-slot="tabs"
    data-orientation={orientation}
    orientation={orientation}
    className={mergeClassNames(
      'flex data-[orientation=horizontal]:flex-col',
      variant === 'secondary' && 'secondary-sidebar-surface',
      className,
    )}
    {...props}
  />
)

interface TabsListProps extends PartProps<typeof Primitive.List> {
  variant?: 'default' | 'line'
}

export const TabsList = ({ variant = 'default', className, ...props }: TabsListProps) => (
  <Primitive.List
    data-slot="tabs-list"
    data-variant={variant}
    className={mergeClassNames('tabs-list', className)}
    {...props}
  />
)

export const TabsTrigger = part(Primitive.Tab, 'tabs-trigger', 'tabs-trigger')
export const TabsContent = part(Primitive.Panel, 'tabs-content', 'min-h-0 flex-1 -outline-offset-2')
