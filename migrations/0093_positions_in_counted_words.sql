DROP INDEX `concepts_counted_words_idx`;--> statement-breakpoint
CREATE INDEX `concepts_counted_words_idx` ON `concepts` (`project_id`,`deleted_at`,`type_id`,`exclude_from_word_count`,`word_count`,`position`);--> statement-breakpoint
DROP INDEX `segments_counted_words_idx`;--> statement-breakpoint
CREATE INDEX `segments_counted_words_idx` ON `segments` (`project_id`,`deleted_at`,`folder_id`,`exclude_from_word_count`,`word_count`,`position`);