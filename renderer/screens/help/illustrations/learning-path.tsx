/*
 * Draws the guided help pages as links under their chapters, in the order of `docsSections`.
 */
import { docsPages } from '@pages/features/help/catalogue/docs-catalogue'
import { getGuidedDocsPages } from '@pages/features/help/catalogue/docs-order'
import { docsPath } from '@pages/features/help/catalogue/docs-path'
import { docsSections } from '@pages/features/help/catalogue/docs-sections'
import { PageLink } from '@pages/workspace/navigation'

/**
 * Worked out once at load and then filtered for each chapter by slug prefix, so the order within a
 * chapter is the one given here. A chapter without guided pages keeps its title above an empty
 * list.
 */
const guidedPages = getGuidedDocsPages(docsPages)

/** The pages that belong to the guided way, by chapter. */
export const LearningPath = () => (
  <ol className="help-path">
    {docsSections.map(section => (
      <li key={section.slug}>
        <p>{section.title}</p>
        <ol>
          {guidedPages
            .filter(({ slug }) => slug.startsWith(`${section.slug}/`))
            .map(({ slug, title }) => (
              <li key={slug}>
                <PageLink to={docsPath(slug)}>{title}</PageLink>
              </li>
            ))}
        </ol>
      </li>
    ))}
  </ol>
)
