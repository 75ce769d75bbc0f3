-- 0000_workspace already holds this change. The file stays because the history repairs look it up.
SELECT '0034_external_link_index';
