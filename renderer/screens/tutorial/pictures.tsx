import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { Glyph } from '@pages/foundation/kit/glyph'
import { CloudScene } from '@pages/foundation/themes/cloud-cover'
import './pictures.css'

/* Small models of the program's own screens, in whatever theme the writer has chosen. */

const Lines = ({ widths }: { widths: readonly number[] }) =>
  widths.map((width, at) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: two lines may be equally wide
    <i key={at} className="model-line" style={{ width: `${width}%` }} />
  ))

const Book = ({ color, scene }: { color: string; scene: 'blue' | 'sunset' }) => (
  <div className="model-book">
    <div className="model-cover">
      <CloudScene palette={scene} />
      <i style={{ background: color }} />
    </div>
    <Lines widths={[70, 40]} />
  </div>
)

export const FirstBooks = () => (
  <div className="model items-center justify-center gap-8">
    <div className="model-book">
      <div className="model-cover grid place-content-center bg-muted text-muted-foreground">
        <Glyph name="plus" size={28} />
      </div>
      <Lines widths={[50]} />
    </div>
    <Book color="#2d3f58" scene="blue" />
    <Book color="#7a2e2a" scene="sunset" />
  </div>
)

interface RowProps {
  folder?: boolean
  depth?: number
  width: number
  className?: string
}

const Row = ({ folder = false, depth = 0, width, className }: RowProps) => (
  <div className={mergeClassNames('model-row', className)} style={{ marginLeft: depth * 20 }}>
    <HugeiconsIcon icon={folder ? Folder01Icon : File02Icon} size={16} strokeWidth={1.5} />
    <i className="model-line" style={{ width }} />
  </div>
)

const Page = () => (
  <div className="model-page">
    <i className="model-line model-title" />
    <Lines widths={[100, 96, 100, 62]} />
    <span />
    <Lines widths={[100, 92, 98, 40]} />
  </div>
)

export const SegmentsAndFolders = () => (
  <div className="model">
    <div className="model-tree">
      <Row folder width={90} />
      <Row depth={1} width={110} className="model-open" />
      <Row depth={1} width={80} />
      <Row folder width={70} />
      <Row depth={1} width={100} />
    </div>
    <Page />
  </div>
)

export const Organising = () => (
  <div className="model">
    <div className="model-tree">
      <Row folder width={90} />
      <Row depth={1} width={110} />
      <i className="model-drop" />
      <Row depth={1} width={80} />
      <Row folder width={70} />
      <Row depth={1} width={100} className="opacity-40" />
      <Row width={100} className="model-dragged" />
    </div>
    <Page />
  </div>
)
