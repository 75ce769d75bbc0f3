/*
 * Shows buttons, badges and keyboard shortcuts side by side, each group framed by a Specimen with
 * a caption. Nothing here keeps state or handles a click, so the section looks the same on every
 * draw. Hover, focus and pressed looks come from props that held returns and that are spread onto
 * a Button, while the disabled look uses the real disabled prop. The badges take their colour
 * through chip, which hands a theme colour down as a CSS variable.
 */
import { Badge } from '@pages/foundation/kit/badge'
import { Button } from '@pages/foundation/kit/button'
import { Glyph } from '@pages/foundation/kit/glyph'
import { KeyboardShortcut } from '@pages/foundation/kit/menus/keyboard-shortcut'
import type { CSSProperties } from 'react'
import { held, Specimen } from '../specimen'

/**
 * Takes the token name without its dashes: chip('colour-3') gives { '--chip': 'var(--colour-3)' }.
 * The browser resolves the inner variable, so the badge follows the theme. The cast is needed
 * because CSSProperties knows no custom properties.
 */
const chip = (color: string) => ({ '--chip': `var(--${color})` }) as CSSProperties

/**
 * The lists carry "as const" so that variant and size keep their literal types instead of widening
 * to string. The caption with 24, 28, 32, 40 is plain text in the order xs, sm, md, lg, so it has
 * to be edited by hand if the kit's sizes change. The tooltip at the end is a plain div with the
 * popup classes, which keeps it in view without a pointer over a button.
 */
export const Buttons = () => (
  <>
    <Specimen name="Buttons">
      <div className="flex flex-wrap gap-2">
        <Button>Create workspace</Button>
        <Button variant="secondary">Duplicate</Button>
        <Button variant="outline">Change…</Button>
        <Button variant="destructive">Delete</Button>
        <Button variant="ghost">Back</Button>
        <Button variant="link" className="self-center">
          Show all
        </Button>
      </div>
    </Specimen>
    <Specimen name="At rest, hover, focus, pressed, disabled">
      {(['default', 'ghost'] as const).map(variant => (
        <div key={variant} className="flex gap-2">
          <Button size="sm" variant={variant}>
            Save
          </Button>
          <Button size="sm" variant={variant} {...held('hover')}>
            Save
          </Button>
          <Button size="sm" variant={variant} {...held('focus-visible')}>
            Save
          </Button>
          <Button size="sm" variant={variant} {...held('active')}>
            Save
          </Button>
          <Button size="sm" variant={variant} disabled>
            Save
          </Button>
        </div>
      ))}
    </Specimen>
    <Specimen name="Sizes: 24, 28, 32, 40">
      <div className="flex items-center gap-2">
        {(['xs', 'sm', 'md', 'lg'] as const).map(size => (
          <Button key={size} variant="outline" size={size}>
            Retry
          </Button>
        ))}
      </div>
      <div className="flex items-center gap-2">
        <Button variant="ghost" size="iconXs" tooltip="Search">
          <Glyph name="search" size={14} />
        </Button>
        <Button variant="ghost" size="iconSm" tooltip="Search">
          <Glyph name="search" size={16} />
        </Button>
        <Button variant="icon" tooltip="Search">
          <Glyph name="search" size={18} />
        </Button>
        <Button variant="ghost" size="iconLg" tooltip="Search">
          <Glyph name="search" size={20} />
        </Button>
        <Button variant="icon" tooltip="Search" aria-pressed>
          <Glyph name="search" size={18} />
        </Button>
        <Button variant="icon" tooltip="Nothing to search yet" disabled>
          <Glyph name="search" size={18} />
        </Button>
      </div>
    </Specimen>
    <Specimen name="Tags, keys, tooltip">
      <div className="flex flex-wrap gap-2">
        <Badge style={chip('colour-3')}>Second draft</Badge>
        <Badge style={chip('colour-2')}>Oda’s thread</Badge>
        <Badge style={chip('colour-4')}>Comic</Badge>
        <Badge>3 more</Badge>
      </div>
      <KeyboardShortcut>Ctrl+Shift+M · ⌘⇧M</KeyboardShortcut>
      <div className="popup tooltip w-fit">
        New tab
        <KeyboardShortcut>Ctrl+T</KeyboardShortcut>
      </div>
    </Specimen>
  </>
)
