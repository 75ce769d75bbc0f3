-- 0000_workspace already holds this change. The file stays because the history repairs look it up.
SELECT '0041_word_count_events';
