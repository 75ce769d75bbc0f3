/** For `openFilledBook`: 2,000 segments, and writing in 15 of them on every day of ten years. */
export const TEN_YEARS_OF_WRITING = `
  UPDATE projects SET target_rorar_length = 2500000, target_deadline_date = date('now', '+200 days');
  INSERT INTO segments (project_id, name, word_count)
    SELECT 1, 'Scene ' || n, 1000 FROM numbers WHERE n < 2000;
  INSERT INTO daily_word_counts (project_id, entity_type, entity_id, date, words_added, words_removed, word_count)
    SELECT 1, 'segment', 1 + (day.n * 7 + slot.n * 131) % 2000,
      date('now', 'localtime', (1 - day.n) || ' days'), 10 + day.n * day.n % 71, 9, 1 + day.n * day.n % 71
    FROM numbers AS day, numbers AS slot WHERE day.n <= 3650 AND slot.n <= 15;`
