-- How older databases get the tables of tables.sql. A server that starts runs all steps that its database has not had yet, while other servers go on.
-- Never change a step that was released: add another one at the end. Each new index is a step of its own, with "create index concurrently". Any other
-- step runs as one transaction.

-- step 1: each collection is a table. fields holds the document, with the numbers of the game's fields as keys; null once the player
-- deleted it. owners are the computers and accounts that may change it.

create sequence versions;

create table settings(name text primary key, value text not null);
create table users(id text primary key, owners text[] not null, version bigint not null default nextval('versions'), fields jsonb compression lz4);
create table league(like users including all);
create table base_users(like users including all);
create table black_list_user(like users including all);

create index users_owners on users using gin (owners);
create index users_support on users ((fields->>'12'));
create index league_owners on league using gin (owners);
create index base_users_owners on base_users using gin (owners);
create index black_list_user_owners on black_list_user using gin (owners);

-- Indexes for searches, in this order: league and race, arena, arena of players who have won all levels, ranking of the world, ranking of a country.
create index league_seen on league ((fields->>'5'), ((fields->>'3')::int));
create index league_arena on league (((fields->>'10')::bigint), ((fields->>'3')::int));
create index league_last on league (((fields->>'10')::bigint), ((fields->>'3')::int)) where (fields->>'16')::boolean;
create index league_best on league (((fields->>'3')::int) desc, ((fields->>'12')::int) desc, ((fields->>'17')::bigint));
create index league_best_of on league (lower(fields->>'18'), ((fields->>'3')::int) desc, ((fields->>'12')::int) desc, ((fields->>'17')::bigint));

-- Merges two documents: the values of high replace those of low. Objects that both documents have are merged in the same way.
create function merged(low jsonb, high jsonb) returns jsonb language sql immutable parallel safe as $$
    select case when jsonb_typeof(low) = 'object' and jsonb_typeof(high) = 'object' then low || coalesce(
        (select jsonb_object_agg(key, case when jsonb_typeof(value) = 'object' then merged(low->key, value) else value end) from jsonb_each(high)), '{}')
    else high end
$$;

-- step 2: past has a player's results at the end of contests, began those of the first document. written is the day of the last write: the
-- server deletes documents that nobody has written for a long time.

alter table league add began jsonb, add past jsonb compression lz4, add written date not null default current_date;
alter table base_users add written date not null default current_date;
alter table black_list_user add written date not null default current_date;

-- Requests and kilobytes that each sender has used at all servers together, for their limits. A crash of the database may empty this table.
create unlogged table spent(name text primary key, total bigint not null, at timestamptz not null default now());

-- step 3: deletes documents that are too large. Older servers have accepted any size.

delete from league where pg_column_size(fields) > 8192;
delete from base_users where pg_column_size(fields) > 8192;
delete from black_list_user where pg_column_size(fields) > 8192;

-- step 4
create index concurrently league_day on league (written);

-- step 5
create index concurrently base_users_day on base_users (written);

-- step 6
create index concurrently black_list_user_day on black_list_user (written);

-- step 7: records has a row for each account. fields is null before the first record and after a deletion, which adds 1 to life. Each write sets a
-- new random stamp, which never comes back, even after a crash. sign_ins has the account for each way to sign in, ended_passes the invalid passes.

create table records(account text primary key, life int not null default 0, stamp uuid not null default gen_random_uuid(),
    fields jsonb compression lz4, gifts jsonb not null default '[]');
create index records_support on records ((fields->>'12'));
create table sign_ins(name text primary key, account text not null);
create table ended_passes(id text primary key, ended date not null default current_date);

insert into records (account, fields) select id, fields || jsonb_build_object('2060', jsonb_build_array(jsonb_build_object('0', id, '1', 1)))
    from users where fields is not null;
insert into sign_ins select distinct on (name) name, id from users, unnest(owners) name
    where fields is not null and name like '%\_%' order by name, version desc;
drop table users;
drop function merged;

-- step 8: player_ids has the owner of each ID that others can read: the first account that used the ID, or the first computer without an account.

create table player_ids(id text primary key, owner text not null, since timestamptz not null default now());
insert into player_ids (id, owner) select id, coalesce((select account from records where account = any(owners) limit 1), owners[1])
    from league where cardinality(owners) > 0;
insert into player_ids (id, owner) select fields->>'12', account from records where length(fields->>'12') between 1 and 100 on conflict do nothing;
create index player_ids_owner on player_ids (owner, since);

-- step 9: the view players gives names to the fields of a document. is_ranked is true for players who may appear in rankings.

alter table league add is_ranked boolean not null default false;
create view players as select id, owners, fields, past, is_ranked, (fields->>'3')::int as level, fields->>'5' as seen,
    (fields->>'6')::bigint as told_at, (fields->>'10')::bigint as arena, (fields->>'12')::int as trophies,
    (fields->>'16')::boolean as has_won_all, (fields->>'17')::bigint as level_won_at, lower(fields->>'18') as country from league;

-- step 10
create index concurrently league_ranked on league
    (((fields->>'3')::int) desc, ((fields->>'12')::int) desc, ((fields->>'17')::bigint)) where is_ranked;

-- step 11
create index concurrently league_ranked_of on league
    (lower(fields->>'18'), ((fields->>'3')::int) desc, ((fields->>'12')::int) desc, ((fields->>'17')::bigint)) where is_ranked;

-- step 12: drops indexes that only older servers use. Their queries still work, but more slowly. Without records_support, records are written faster.

drop index league_best, league_best_of, records_support;

-- step 13: days is the number of days after the first one on which a player has written a document. busy_until is the earliest time, in ticks, at
-- which all wins can have ended. Both limit the results in a document (LeagueRules.Bound). Existing players get many days, so that they can be
-- ranked. No server reads began any more. last has the results of a deleted document.

alter table league add days int not null default 1000, add busy_until bigint not null default 0;
alter table league alter days set default 0;
alter table player_ids add last jsonb, add busy_until bigint not null default 0;
create or replace view players as select id, owners, fields, past, is_ranked, (fields->>'3')::int as level, fields->>'5' as seen,
    (fields->>'6')::bigint as told_at, (fields->>'10')::bigint as arena, (fields->>'12')::int as trophies,
    (fields->>'16')::boolean as has_won_all, (fields->>'17')::bigint as level_won_at, lower(fields->>'18') as country,
    (fields->>'6')::bigint / 864000000000 as day from league;

-- step 14: index of players by their last day, for searches that find too few players by the ten minutes of their last visit.
create index concurrently league_seen_on on league (((fields->>'6')::bigint / 864000000000), ((fields->>'3')::int));

-- step 15: is_left is true for a game that its player has left by signing in or out, until it is played again. The view players leaves it out, so that
-- nobody stands twice in a ranking or meets their own game.

alter table league add is_left boolean not null default false;
create or replace view players as select id, owners, fields, past, is_ranked, (fields->>'3')::int as level, fields->>'5' as seen,
    (fields->>'6')::bigint as told_at, (fields->>'10')::bigint as arena, (fields->>'12')::int as trophies,
    (fields->>'16')::boolean as has_won_all, (fields->>'17')::bigint as level_won_at, lower(fields->>'18') as country,
    (fields->>'6')::bigint / 864000000000 as day from league where not is_left;

-- step 16: index of rankings. Players with is_ranked come first in them, and no longer are the only ones.
create index concurrently league_rankings on league
    (is_ranked desc, ((fields->>'3')::int) desc, ((fields->>'12')::int) desc, ((fields->>'17')::bigint)) where not is_left;

-- step 17
create index concurrently league_rankings_of on league (lower(fields->>'18'), is_ranked desc, ((fields->>'3')::int) desc,
    ((fields->>'12')::int) desc, ((fields->>'17')::bigint)) where not is_left;

-- step 18

drop index league_ranked, league_ranked_of;

-- step 19: each server counts for itself what it allows.

drop table spent;

-- step 20: moderation has players whom the operator of the server has given another name, or hidden from all others: then name is null.

create table moderation(id text primary key, name text);
create function renamed(fields jsonb, name text) returns jsonb language sql immutable as
    $$ select case when name is null then fields else fields || jsonb_build_object('7', name) end $$;
alter view players rename to players_as_written;
create view players as select id, owners, renamed(fields, name) as fields,
    past, is_ranked, level, seen, told_at, arena, trophies, has_won_all, level_won_at, country, day
    from players_as_written left join moderation using (id) where moderation.id is null or name is not null;

-- step 21: gives the views days as well. From now on, is_left is true for players without an account, if they can have one at this server.

update league set is_left = true where exists (select from records) and not exists (select from records where account = any(owners));
create or replace view players_as_written as select id, owners, fields, past, is_ranked, (fields->>'3')::int as level, fields->>'5' as seen,
    (fields->>'6')::bigint as told_at, (fields->>'10')::bigint as arena, (fields->>'12')::int as trophies,
    (fields->>'16')::boolean as has_won_all, (fields->>'17')::bigint as level_won_at, lower(fields->>'18') as country,
    (fields->>'6')::bigint / 864000000000 as day, days from league where not is_left;
create or replace view players as select id, owners, renamed(fields, name) as fields,
    past, is_ranked, level, seen, told_at, arena, trophies, has_won_all, level_won_at, country, day, days
    from players_as_written left join moderation using (id) where moderation.id is null or name is not null;

-- step 22: indexes for searches without the rows that nobody finds.
create index concurrently league_found on league ((fields->>'5'), ((fields->>'3')::int)) where not is_left;

-- step 23
create index concurrently league_found_on on league (((fields->>'6')::bigint / 864000000000), ((fields->>'3')::int)) where not is_left;

-- step 24
create index concurrently league_found_in_arena on league (((fields->>'10')::bigint), ((fields->>'3')::int)) where not is_left;

-- step 25

drop index league_seen, league_seen_on, league_arena;
analyze league;

-- step 26: for partial indexes, PostgreSQL keeps no statistics of their expressions. Without these, searches in an arena read all players.

create statistics league_arena on ((fields->>'10')::bigint) from league;
create statistics league_won_all on ((fields->>'16')::boolean) from league;
analyze league;

-- step 27: new entries of these indexes go to their place at once. Each search would read a list of up to 4 MB with those that wait.

alter index league_owners set (fastupdate = off);
alter index base_users_owners set (fastupdate = off);
alter index black_list_user_owners set (fastupdate = off);
select gin_clean_pending_list('league_owners'), gin_clean_pending_list('base_users_owners'), gin_clean_pending_list('black_list_user_owners');

-- step 28: for deletions, and for players who add a second way to sign in.
create index concurrently sign_ins_account on sign_ins (account);

-- step 29: indexes for searches in an arena, without players who have won nothing there yet.
create index concurrently league_in_arena on league (((fields->>'10')::bigint), ((fields->>'3')::int))
    where not is_left and (fields->>'12')::int > 0;

-- step 30
create index concurrently league_in_last_arena on league (((fields->>'10')::bigint), ((fields->>'3')::int))
    where not is_left and (fields->>'12')::int > 0 and (fields->>'16')::boolean;

-- step 31

drop index league_found_in_arena, league_last;

-- step 32: passes name the key of the way to sign in that has opened the account. A way that was removed and added again has another key.

alter table sign_ins add column key text not null default '';
