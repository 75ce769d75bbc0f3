/*
 * Renders help Markdown and swaps the picture addresses written in it for the packaged files. The
 * map of pictures is built once, when the module loads.
 */
import { docsPictureUrls } from '@pages/features/help/catalogue/docs-media'
import {
  MarkdownContent,
  type MarkdownContentProps,
} from '@pages/features/markdown/markdown-content'
import { mergeClassNames } from '@pages/foundation/kit/class-names'

/**
 * A caller's `imageComponents` replaces the packaged map and isn't merged with it, so it must
 * cover each picture its text needs.
 */
type DocsMarkdownProps = Pick<
  MarkdownContentProps,
  'content' | 'codeComponents' | 'imageComponents'
> & { readonly className?: string }

/** Pages write one address, the build gives the file another. */
const packagedPictures: MarkdownContentProps['imageComponents'] = new Map(
  [...docsPictureUrls].map(([address, url]) => [
    address,
    alt => <img key={address} src={url} alt={alt} loading="lazy" decoding="async" />,
  ]),
)

/** One block of help text. */
export const DocsMarkdown = ({ className, imageComponents, ...props }: DocsMarkdownProps) => (
  <div className={mergeClassNames('help-text', className)}>
    <MarkdownContent imageComponents={imageComponents ?? packagedPictures} {...props} />
  </div>
)
