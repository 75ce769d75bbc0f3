/*
 * Dresses the accordion parts of Base UI in the kit's classes and slots. Root and item are plain
 * wrappers made by part, while trigger and content add markup of their own.
 */
import { Accordion as Primitive } from '@base-ui/react/accordion'
import { mergeClassNames } from './class-names'
import { Glyph } from './glyph'
import { type PartProps, part } from './part'

export const Accordion = part(Primitive.Root, 'accordion', 'flex w-full flex-col')
export const AccordionItem = part(
  Primitive.Item,
  'accordion-item',
  'border-border not-last:border-b',
)

/**
 * Both arrows are always rendered; which one shows is left to the styles. The trigger sits in a
 * header element, which takes none of the given props.
 */
export const AccordionTrigger = ({
  className,
  children,
  ...props
}: PartProps<typeof Primitive.Trigger>) => (
  <Primitive.Header className="flex">
    <Primitive.Trigger
      data-slot="accordion-trigger"
      className={mergeClassNames('accordion-trigger', className)}
      {...props}
    >
      {children}
      {(['chevronDown', 'chevronUp'] as const).map(name => (
        <span key={name} data-slot="accordion-trigger-icon">
          <Glyph name={name} size={16} />
        </span>
      ))}
    </Primitive.Trigger>
  </Primitive.Header>
)

/**
 * The className goes to the inner div, while the other props go to the panel around it, whose own
 * class stays fixed.
 */
export const AccordionContent = ({
  className,
  children,
  ...props
}: PartProps<typeof Primitive.Panel>) => (
  <Primitive.Panel data-slot="accordion-content" className="accordion-panel" {...props}>
    <div className={mergeClassNames('accordion-content', className)}>{children}</div>
  </Primitive.Panel>
)
