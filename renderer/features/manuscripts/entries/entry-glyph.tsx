import type { ManuscriptEntryType } from '@shared/manuscript/vocabulary'

type GlyphProps = { readonly type: ManuscriptEntryType; readonly chapterNumber?: number }

/** A small page, of paper in every theme. */
export const ManuscriptEntryGlyph = ({ type, chapterNumber }: GlyphProps) => (
  <svg
    aria-hidden="true"
    viewBox="0 0 32 40"
    className="h-10 w-8 flex-none rounded-[2px] bg-white font-serif font-normal shadow-xs ring-1 ring-black/10"
    fill="#1c1a17"
    textAnchor="middle"
  >
    {type === 'title' ? (
      <text x="16" y="24" fontSize="12">
        Aa
      </text>
    ) : (
      <>
        <text x="16" y="16" fontSize="11">
          {chapterNumber}
        </text>
        <path
          d={`M6 ${chapterNumber ? 23.5 : 15.5}h20m-20 4h20m-20 4h15`}
          stroke="#1c1a17"
          opacity="0.3"
        />
      </>
    )}
  </svg>
)
