-- 0000_workspace already holds this change. The file stays because the history repairs look it up.
SELECT '0024_concept_banners';
