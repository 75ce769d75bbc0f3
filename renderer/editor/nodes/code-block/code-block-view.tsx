import CodeIcon from '@hugeicons/core-free-icons/CodeIcon'
import { HugeiconsIcon } from '@hugeicons/react'
import {
  CommandMenu,
  CommandMenuInput,
  CommandMenuItem,
  CommandMenuList,
} from '@pages/foundation/kit/command-menu'
import { Glyph } from '@pages/foundation/kit/glyph'
import { Popover, PopoverContent, PopoverTrigger } from '@pages/foundation/kit/popover'
import { useTranslation } from '@pages/foundation/texts/translate'
import { NodeViewContent, type NodeViewProps, NodeViewWrapper } from '@tiptap/react'
import { useState } from 'react'
import { CODE_BLOCK_LANGUAGES, codeLanguageLabel, PLAIN_TEXT } from './code-languages'
import './code-block.css'

/** Code, with its language to choose in the corner. */
export function CodeBlockNodeView({ node, editor, selected, updateAttributes }: NodeViewProps) {
  const language: string = node.attrs.language || PLAIN_TEXT
  return (
    <NodeViewWrapper className="code-block" data-code-block-language={language}>
      {editor.isEditable && (
        <LanguagePicker
          language={language}
          isShown={selected}
          onChoose={chosen => updateAttributes({ language: chosen })}
        />
      )}
      <pre>
        <NodeViewContent<'code'> as="code" className={`language-${language}`} />
      </pre>
    </NodeViewWrapper>
  )
}

type PickerProps = {
  readonly language: string
  readonly isShown: boolean
  readonly onChoose: (language: string) => void
}

function LanguagePicker({ language, isShown, onChoose }: PickerProps) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const [query, setQuery] = useState('')
  const wanted = query.trim().toLowerCase()
  const found = CODE_BLOCK_LANGUAGES.filter(
    ({ value, label }) => label.toLowerCase().includes(wanted) || value.includes(wanted),
  )
  const choose = (value: string) => {
    onChoose(value)
    setQuery('')
    setOpen(false)
  }
  return (
    <Popover modal open={isOpen} onOpenChange={setOpen}>
      <PopoverTrigger
        contentEditable={false}
        className="code-block-language button button-ghost button-xs"
        data-shown={isShown || isOpen || undefined}
        aria-label={t('editor.codeBlock.language')}
        title={t('editor.codeBlock.language')}
      >
        <HugeiconsIcon icon={CodeIcon} size={14} strokeWidth={1.5} aria-hidden="true" />
        {codeLanguageLabel(language)}
        <Glyph name="chevronDown" size={12} />
      </PopoverTrigger>
      <PopoverContent variant="editor" align="start" className="w-52">
        <CommandMenu shouldFilter={false}>
          <CommandMenuInput
            autoFocus
            value={query}
            placeholder={t('editor.codeBlock.searchLanguages')}
            onValueChange={setQuery}
          />
          <CommandMenuList className="max-h-64">
            {found.map(({ value, label }) => (
              <CommandMenuItem
                key={value}
                value={value}
                data-checked={value === language}
                onSelect={choose}
              >
                {label}
              </CommandMenuItem>
            ))}
            {found.length === 0 && (
              <p className="py-6 text-center">{t('editor.codeBlock.noLanguagesFound')}</p>
            )}
          </CommandMenuList>
        </CommandMenu>
      </PopoverContent>
    </Popover>
  )
}
