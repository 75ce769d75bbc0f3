/*
 * Inserts test rows straight through SQL, so that a project has references of many shapes: plain
 * columns, pairs of type and id, numbers and strings inside JSON, object keys and parts of longer
 * strings. It first looks up one existing row of each basic table, then adds rows that point at
 * these or at rows added just before, and finally changes a few existing rows. The order matters,
 * since the id that one insert returns is used by later ones.
 */
import { getSqliteConnection } from '@main/db/database'
import { quoteIdentifier } from '@main/db/schema-queries'
import { relationshipGroupKey } from '@shared/concepts/relationship-group-key'

type Row = Readonly<Record<string, unknown>>

/**
 * Gives the template story a row in each table that it leaves empty, and lets the row refer to whatever
 * it can refer to: by id, inside a text, as part of a key.
 */
export function fillEveryTable(project_id: number): void {
  // The rows to refer to must exist already; a missing one stops the run here with the name of its
  // table instead of failing in a later insert. The lowest id is taken over the whole table, not
  // within the project.
  const ids = {
    concept: firstId('concepts'),
    segment: firstId('segments'),
    folder: firstId('folders'),
    note: firstId('notes'),
    label: firstId('labels'),
    image: firstId('images'),
    type: firstId('entity_types'),
    relationship: firstId('relationships'),
    relationshipType: firstId('relationship_types'),
    month: firstId('months'),
    weekday: firstId('weekdays'),
    era: firstId('eras'),
    attribute: firstId('attributes'),
    map: firstId('maps'),
    manuscript: firstId('manuscripts'),
  }
  const ofConcept = { entity_type: 'concept', entity_id: ids.concept }
  const ofSegment = { entity_type: 'segment', entity_id: ids.segment }
  const named = { project_id, name: 'Named', position: 1 }

  const alias = add('concept_aliases', { concept_id: ids.concept, name: 'The Lamp' })
  // The anchor and the link below are added before the document, because its marks carry their
  // ids.
  const anchor = add('note_editor_anchors', {
    project_id,
    owner_type: 'segment',
    owner_id: ids.segment,
    note_id: ids.note,
    anchor_type: 'text',
    block_id: 'b',
  })
  const link = add('project_external_links', {
    project_id,
    title: 'Tides',
    url: 'https://tides.test/',
    normalized_url: 'https://tides.test/',
  })
  const [imageUrl] = getSqliteConnection()
    .prepare<[], string>("SELECT url FROM images WHERE url LIKE '%template-banner-3%'")
    .pluck()
    .all()
  // One rich text with several ways to refer: the image and the mention hold ids as numbers, the
  // link mark holds its id as a string, and the last mark has the note's id only at the end of a
  // path, such as /notes/7.
  const document = JSON.stringify({
    type: 'doc',
    content: [
      { type: 'image', attrs: { src: imageUrl, imageId: ids.image } },
      { type: 'entityMention', attrs: { ...ofConceptInText(ids.concept), aliasId: alias } },
      { type: 'text', text: 'x', marks: [{ type: 'noteAnchor', attrs: { anchorId: anchor } }] },
      {
        type: 'text',
        text: 'y',
        marks: [linkMark(link), { attrs: { href: `/notes/${ids.note}` } }],
      },
    ],
  })

  add('project_blocks', { project_id, name: 'Letter', content_json: document })
  add('external_link_occurrences', {
    project_id,
    external_link_id: link,
    source_type: 'segment',
    source_id: ids.segment,
  })
  add('entity_labels_junction', { ...ofSegment, label_id: ids.label })
  add('entity_notes_junction', { ...ofSegment, note_id: ids.note })
  add('segment_images', { segment_id: ids.segment, image_id: ids.image })
  add('concept_sidebar_visibility', { project_id, type_id: ids.type, section: 'image', visible: 1 })

  // The moon comes first because the day refers to it.
  const moon = add('moons', { ...named, cycle_length_days: 28 })
  add('days', {
    ...named,
    number: 1,
    month: ids.month,
    moon_id: moon,
    weekday_id: ids.weekday,
  })
  add('month_leap_days', { month_id: ids.month })
  add('intercalary_days', { project_id, name: 'Between', position_after_month: 2 })
  add('time_zones', named)
  add('calendar_epochs', named)
  // This date is kept for the attribute that is changed below, which then points at it through
  // linked_date_id.
  const shared = add('linked_dates', { project_id, start_year: 1452, start_era_id: ids.era })
  const date = add('concept_dates', { project_id, label: 'Storm', era_id: ids.era })
  add('timeline_date_concepts', { date_id: date, concept_id: ids.concept })
  add('timeline_date_segments', { date_id: date, segment_id: ids.segment })
  // The source is the attribute with the next id, so the row connects two different attributes:
  // with 5 as the first id, 5 is reckoned from 6.
  add('relative_date_attributes', {
    attribute_id: ids.attribute,
    source_attribute_id: ids.attribute + 1,
    source_endpoint: 'start',
    direction: 'after',
    years: 1,
  })
  change('attributes', ids.attribute, { linked_date_id: shared })

  // The key is derived from the relationship type's id, so both order tables below refer to that
  // type without a foreign key column for it.
  const group_key = relationshipGroupKey(ids.relationshipType, 'source')
  const relationship_id = ids.relationship
  add('relationship_attributes', { relationship_id, key: 'Since', value: '1452' })
  add('relationship_group_order', { ...ofConcept, group_key, position: 0 })
  add('relationship_item_order', { ...ofConcept, group_key, relationship_id, position: 0 })

  // Here the concept's id is a string within a JSON list, for example ["12"], unlike the label ids
  // further down, which stay numbers.
  add('graph_preferences', {
    project_id,
    filters_json: JSON.stringify({ query: '', concepts: [`${ids.concept}`], tags: [] }),
  })
  // Two references of different kinds in one row: node_id is the image's id, while node_key has
  // the segment's id behind a prefix.
  add('segment_graph_node_positions', {
    project_id,
    graph_root_folder_id: ids.folder,
    node_type: 'image',
    node_id: ids.image,
    node_key: `segment:${ids.segment}`,
    x: 1,
    y: 2,
  })
  add('kanban_column_order', { project_id, label_id: ids.label, position: 0 })
  add('kanban_card_order', { project_id, label_id: ids.label, ...ofSegment, position: 0 })
  add('editor_view_preferences', { project_id })
  add('editor_appearance_preferences', {
    project_id,
    scope: 'segment',
    background_image_id: ids.image,
  })
  // Both tables have the same columns, and their names differ in this one word.
  for (const kind of ['segment', 'concept']) {
    const visible_tag_ids_json = JSON.stringify([ids.label])
    add(`sidebar_${kind}_tag_display_preferences`, { project_id, visible_tag_ids_json })
  }
  // The same concept is named twice, once behind a prefix in a string and once as a number, so a
  // copy has to change both in step.
  const pinned = { id: `concept:${ids.concept}`, kind: 'concept', entityId: ids.concept }
  add('main_navigation_preferences', { project_id, items: JSON.stringify([pinned]) })
  add('project_service_preferences', { project_id, service_id: 'segment-overlap', enabled: 1 })
  add('project_harper_preferences', { project_id })
  add('music_playlist_images', { project_id, pack_id: 'rain', image_id: ids.image })
  add('manuscript_format', {
    manuscript_id: ids.manuscript,
    config: JSON.stringify({ imageId: ids.image }),
  })
  add('word_count_events', { project_id, ...ofSegment, net_words: 3, date_key: '2025-01-01' })
  add('daily_word_counts', { project_id, ...ofSegment, date: '2025-01-01', word_count: 3 })
  add('daily_writing_stats', { project_id, date: '2025-01-01' })

  // The region holds the concept's id as a value, whereas the display settings use ids as object
  // keys, which JSON turns into strings.
  const regions = [{ conceptId: ids.concept, points: [1, 2] }]
  const display = {
    concepts: { [ids.concept]: { style: 'icon-only' } },
    notes: { [ids.note]: { borderWidth: 3 } },
  }
  // These rows exist already, so they are updated rather than added. The folder's description gets
  // the same document as the block above, which puts its references into a second table.
  change('maps', ids.map, { editor_state: JSON.stringify({ version: 1, regions, display }) })
  change('folders', ids.folder, { banner_image_id: ids.image, description: document })
  change('projects', project_id, { graph_image_id: ids.image })
}

const ofConceptInText = (entityId: number) => ({
  entityType: 'concept',
  entityId,
  href: `/concepts/${entityId}`,
})

const linkMark = (id: number) => ({
  type: 'link',
  attrs: { href: 'https://tides.test/', 'data-external-link-id': `${id}` },
})

/**
 * On an empty table min(id) gives a single null, which the check below turns into an error.
 */
function firstId(table: string): number {
  const id = getSqliteConnection().prepare<[], number>(`SELECT min(id) FROM ${table}`).pluck().get()
  if (!id) throw new Error(`The template story has no ${table}`)
  return id
}

/**
 * Inserts one row and gives back its rowid, which is the id where the table has an integer primary
 * key. The table's name goes into the statement unquoted, so it has to be a plain identifier.
 */
function add(table: string, row: Row): number {
  const columns = Object.keys(row).map(quoteIdentifier).join(', ')
  // The placeholders form an array, which the template string joins with commas: two columns give
  // "?,?". Keys and values of the same object come in the same order, so each value meets its
  // column.
  const values = Object.keys(row).map(() => '?')
  const statement = `INSERT INTO ${table} (${columns}) VALUES (${values})`
  return Number(
    getSqliteConnection()
      .prepare(statement)
      .run(...Object.values(row)).lastInsertRowid,
  )
}

/**
 * The id is bound last because its placeholder stands behind those of the changes. An empty row
 * would leave SET without a column and make the statement fail.
 */
function change(table: string, id: number, row: Row): void {
  const changes = Object.keys(row).map(column => `${quoteIdentifier(column)} = ?`)
  getSqliteConnection()
    .prepare(`UPDATE ${table} SET ${changes} WHERE id = ?`)
    .run(...Object.values(row), id)
}
