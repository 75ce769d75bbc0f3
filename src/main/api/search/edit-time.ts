/**
 * When the writer last edited what `entry` of the search index stands for. The entry's own time doesn't tell:
 * it is written anew whenever a name that the text mentions changes.
 */
export const EDIT_TIME = `iif(entry.entity_type = 'segment',
    (SELECT updated_at FROM segments WHERE id = entry.entity_id),
    (SELECT updated_at FROM concepts WHERE id = entry.entity_id))`
