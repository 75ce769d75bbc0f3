-- The words of `search_index`, which alone is written: these triggers carry each change over.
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
CREATE TRIGGER `search_index_fts_update` AFTER UPDATE OF `id`, `name`, `content_text` ON `search_index` BEGIN
	INSERT INTO `search_index_fts` (`search_index_fts`, `rowid`, `name`, `content_text`)
	VALUES ('delete', old.`id`, old.`name`, old.`content_text`);
	INSERT INTO `search_index_fts` (`rowid`, `name`, `content_text`)
	VALUES (new.`id`, new.`name`, new.`content_text`);
END;
