-- The words of `search_index`, which alone is written: the triggers carry each change over.
CREATE VIRTUAL TABLE `search_index_fts` USING fts5(
	`name`,
	`content_text`,
	content='search_index',
	content_rowid='id',
	tokenize='unicode61 remove_diacritics 2'
);--> statement-breakpoint
CREATE TRIGGER `search_index_fts_insert` AFTER INSERT ON `search_index` BEGIN
	INSERT INTO `search_index_fts` (`rowid`, `name`, `content_text`)
	VALUES (new.`id`, new.`name`, new.`content_text`);
END;--> statement-breakpoint
CREATE TRIGGER `search_index_fts_delete` AFTER DELETE ON `search_index` BEGIN
	INSERT INTO `search_index_fts` (`search_index_fts`, `rowid`, `name`, `content_text`)
	VALUES ('delete', old.`id`, old.`name`, old.`content_text`);
END;--> statement-breakpoint
-- Most saves of a segment change neither: its words are not taken apart again for a colour.
CREATE TRIGGER `search_index_fts_update` AFTER UPDATE OF `id`, `name`, `content_text` ON `search_index`
WHEN (old.`id`, old.`name`, old.`content_text`) IS NOT (new.`id`, new.`name`, new.`content_text`)
BEGIN
	INSERT INTO `search_index_fts` (`search_index_fts`, `rowid`, `name`, `content_text`)
	VALUES ('delete', old.`id`, old.`name`, old.`content_text`);
	INSERT INTO `search_index_fts` (`rowid`, `name`, `content_text`)
	VALUES (new.`id`, new.`name`, new.`content_text`);
END;--> statement-breakpoint
-- A project's kept word total turns stale with anything it was counted from, whoever writes it.
CREATE TRIGGER `word_total_segment_insert` AFTER INSERT ON `segments` BEGIN
	UPDATE `project_word_count_totals` SET `is_stale` = 1
	WHERE `project_id` = new.`project_id` AND `is_stale` = 0;
END;--> statement-breakpoint
CREATE TRIGGER `word_total_segment_delete` AFTER DELETE ON `segments` BEGIN
	UPDATE `project_word_count_totals` SET `is_stale` = 1
	WHERE `project_id` = old.`project_id` AND `is_stale` = 0;
END;--> statement-breakpoint
CREATE TRIGGER `word_total_segment_update`
AFTER UPDATE OF `word_count`, `exclude_from_word_count`, `folder_id`, `deleted_at`, `project_id` ON `segments`
WHEN (old.`word_count`, old.`exclude_from_word_count`, old.`folder_id`, old.`deleted_at`, old.`project_id`)
	IS NOT (new.`word_count`, new.`exclude_from_word_count`, new.`folder_id`, new.`deleted_at`, new.`project_id`)
BEGIN
	UPDATE `project_word_count_totals` SET `is_stale` = 1
	WHERE `project_id` IN (old.`project_id`, new.`project_id`) AND `is_stale` = 0;
END;--> statement-breakpoint
CREATE TRIGGER `word_total_concept_insert` AFTER INSERT ON `concepts` BEGIN
	UPDATE `project_word_count_totals` SET `is_stale` = 1
	WHERE `project_id` = new.`project_id` AND `is_stale` = 0;
END;--> statement-breakpoint
CREATE TRIGGER `word_total_concept_delete` AFTER DELETE ON `concepts` BEGIN
	UPDATE `project_word_count_totals` SET `is_stale` = 1
	WHERE `project_id` = old.`project_id` AND `is_stale` = 0;
END;--> statement-breakpoint
CREATE TRIGGER `word_total_concept_update`
AFTER UPDATE OF `word_count`, `exclude_from_word_count`, `type_id`, `deleted_at`, `project_id` ON `concepts`
WHEN (old.`word_count`, old.`exclude_from_word_count`, old.`type_id`, old.`deleted_at`, old.`project_id`)
	IS NOT (new.`word_count`, new.`exclude_from_word_count`, new.`type_id`, new.`deleted_at`, new.`project_id`)
BEGIN
	UPDATE `project_word_count_totals` SET `is_stale` = 1
	WHERE `project_id` IN (old.`project_id`, new.`project_id`) AND `is_stale` = 0;
END;--> statement-breakpoint
CREATE TRIGGER `word_total_folder_update`
AFTER UPDATE OF `exclude_from_word_count`, `parent_folder_id`, `folder_type`, `deleted_at` ON `folders` BEGIN
	UPDATE `project_word_count_totals` SET `is_stale` = 1
	WHERE `project_id` = new.`project_id` AND `is_stale` = 0;
END;--> statement-breakpoint
CREATE TRIGGER `word_total_type_update`
AFTER UPDATE OF `exclude_from_word_count`, `parent_type_id`, `deleted_at` ON `entity_types` BEGIN
	UPDATE `project_word_count_totals` SET `is_stale` = 1
	WHERE `project_id` = new.`project_id` AND `is_stale` = 0;
END;--> statement-breakpoint
CREATE TRIGGER `word_total_preference_insert` AFTER INSERT ON `sidebar_concept_tag_display_preferences` BEGIN
	UPDATE `project_word_count_totals` SET `is_stale` = 1
	WHERE `project_id` = new.`project_id` AND `is_stale` = 0;
END;--> statement-breakpoint
CREATE TRIGGER `word_total_preference_delete` AFTER DELETE ON `sidebar_concept_tag_display_preferences` BEGIN
	UPDATE `project_word_count_totals` SET `is_stale` = 1
	WHERE `project_id` = old.`project_id` AND `is_stale` = 0;
END;--> statement-breakpoint
CREATE TRIGGER `word_total_preference_update`
AFTER UPDATE OF `exclude_all_concept_word_counts` ON `sidebar_concept_tag_display_preferences` BEGIN
	UPDATE `project_word_count_totals` SET `is_stale` = 1
	WHERE `project_id` = new.`project_id` AND `is_stale` = 0;
END;
