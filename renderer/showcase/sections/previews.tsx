/*
 * Shows the concept preview card with a full record, with a very long name, and while loading
 * without a record. The records are built by concept from shared defaults, and paragraph wraps
 * text in the nested nodes that a description is made of.
 */
import type { ConceptRecord } from '@pages/foundation/data/documents/entity-records'
import { ConceptPreviewCard } from '@pages/foundation/previews/concept-preview-card'
import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { Specimen } from '../specimen'

const paragraph = (text: string) => ({ type: 'paragraph', content: [{ type: 'text', text }] })

/**
 * Encoding turns the # of the fill colours into %23, so a fragment can be added to this URL later.
 */
const lighthouse = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 40 40"><path fill="#27466b" d="M0 0h40v40H0z"/><path fill="#f2d48f" d="M17 12h6l3 28H14z"/></svg>',
)}`

/**
 * The values come last and so win over the defaults. The double cast switches off type checking
 * against ConceptRecord, so a field the card newly needs must be added here by hand. The date lies
 * three days before the module was loaded.
 */
const concept = (values: object) =>
  ({
    name: 'Oda Merrin',
    icon: 'LanternIcon',
    color: null,
    type: { icon: 'UserIcon', color: '#D98B45' },
    word_count: 1,
    updated_at: new Date(Date.now() - 3 * 86_400_000),
    description: null,
    concept_images: [],
    aliases: [],
    ...values,
  }) as unknown as ConceptRecord

const picture = { url: lighthouse, picture_position_x: '50', picture_position_y: '20' }

/**
 * Two images are listed, yet the picture is the same: '#2' only makes the second URL a different
 * string.
 */
const keeper = concept({
  word_count: 1284,
  concept_images: [picture, { ...picture, url: `${lighthouse}#2` }],
  description: {
    type: 'doc',
    content: [
      paragraph(
        'Keeps the northern light and a ledger of every ship that passed the cape at night. She writes down the weather, the hour, and what she would have said to the captain, had he asked her. Nobody has.',
      ),
    ],
  },
})

const longName = concept({
  name: 'The Reverend Doctor Tobias Aurelius Pell of Saint Osyth-under-the-Hill',
  color: '#F7E9A0',
})

const Popup = ({ children }: { children: ReactNode }) => (
  <div className="w-80 rounded-lg bg-popover shadow-md">{children}</div>
)

/**
 * Hooks of React Query throw without a client above them, so the cards get a provider of their
 * own.
 */
export const Previews = () => (
  <QueryClientProvider client={new QueryClient()}>
    <Specimen name="Previews">
      <Popup>
        <ConceptPreviewCard concept={keeper} fallbackTitle="" />
      </Popup>
      <Popup>
        <ConceptPreviewCard concept={longName} fallbackTitle="" />
      </Popup>
      <Popup>
        <ConceptPreviewCard fallbackTitle="Hesper Quillon" isLoading />
      </Popup>
    </Specimen>
  </QueryClientProvider>
)
