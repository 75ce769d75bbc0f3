/*
 * Builds the document that the preview shows when the project has none to offer. The body is the
 * same for both scopes and only the title differs. The line break inside the pre block is part of
 * the content, so indenting that line would show up in the preview.
 */
import { htmlToDocument } from '@pages/editor/import/html-to-document'
import { normalizeTitleDocument } from '@shared/content/title'
import type { EditorAppearanceScope } from '@shared/preferences/editor-view-preferences'

/**
 * The titles are kept apart from the HTML, which has none of its own. Each scope needs an entry,
 * since sampleDocument looks the title up by scope.
 */
const TITLES = { segment: 'Chapter One', concept: 'The Cartographer' }

/** Every kind of block and mark that the settings bear on. Soft hyphens show hyphenation without a dictionary. */
const SAMPLE_HTML = `
<p>The car&shy;tog&shy;ra&shy;pher arrived on the last boat of the autumn, with <strong>eleven crates</strong> of in&shy;stru&shy;ments and an <em>un&shy;shak&shy;able</em> con&shy;vic&shy;tion that the island had been drawn in the wrong place. Nobody at the har&shy;bour con&shy;tra&shy;dict&shy;ed her.</p>
<p>She <u>under&shy;lined</u> what the old charts had got right, <s>struck out</s> what they had not, and <mark>marked in colour</mark> every&shy;thing that could only be estab&shy;lished by walk&shy;ing there, which turned out to be con&shy;sid&shy;er&shy;ably more than half.</p>
<blockquote><p>A map is a promise that somebody has been here before you, and came back.</p></blockquote>
<h2>The map room</h2>
<p>Above the cus&shy;toms house she found a room with north&shy;ern light and a drawer labelled <code>NOT SURVEYED</code>. In it lay one red thread and a letter from the <a href="https://larkspine.example/">Geo&shy;graph&shy;i&shy;cal Society</a>.</p>
<p>It gave the depth of the bay as 40 m, its area as 3 km<sup>2</sup>, and its water as mostly H<sub>2</sub>O.<sup>1</sup></p>
<ul><li><p>A brass compass, slow to settle</p></li><li><p>Ink in three colours</p></li></ul>
<ol><li><p>Walk the coast</p></li><li><p>Believe nothing</p></li></ol>
<pre><code>58° 12′ N   6° 23′ W
wind south-west, rising</code></pre>
<hr>
<p><sup>1</sup> The Society was known for its caution.</p>`

/**
 * Parses the HTML anew on each call, so callers that render often should keep the result, as the
 * preview does with useMemo. For concept, the title passed on is The Cartographer.
 */
export const sampleDocument = (scope: EditorAppearanceScope) =>
  normalizeTitleDocument(htmlToDocument(SAMPLE_HTML), TITLES[scope])
