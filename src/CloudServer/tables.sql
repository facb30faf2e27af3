-- The tables as they are today. A new database is made from this file, and an older one gets the same tables by steps.sql: change both.

create table settings(name text primary key, value text not null);

-- Documents that players write about themselves. fields has the numbers of the game's fields as keys; it is null once the player has deleted the
-- document. owners has the computers and accounts that may change it. written is the day of the last write: documents that nobody has written for a
-- long time are deleted.

create sequence versions;
create table base_users(id text primary key, owners text[] not null, version bigint not null default nextval('versions'),
    fields jsonb compression lz4, written date not null default current_date);
create table black_list_user(like base_users including all);

-- What players see of each other. past has the results at the end of contests. is_ranked is true for players who come first in rankings. days is the
-- number of days after the first one on which the player has written, busy_until the earliest time, in ticks, at which all wins can have ended: both
-- limit the results (LeagueRules.Bound). is_left is true for players whom nobody finds: those without an account, where there are accounts, and games
-- that their players have left.

create table league(like base_users including all, past jsonb compression lz4, is_ranked boolean not null default false,
    days int not null default 0, busy_until bigint not null default 0, is_left boolean not null default false);

-- The owner of each ID that others can read: the first account that used it, or the first computer without an account. last has the results of a
-- deleted document.

create table player_ids(id text primary key, owner text not null, since timestamptz not null default now(), last jsonb,
    busy_until bigint not null default 0);

-- Players whom the operator of the server has given another name, or hidden from all others: then name is null.

create table moderation(id text primary key, name text);
create function renamed(fields jsonb, name text) returns jsonb language sql immutable as
    $$ select case when name is null then fields else fields || jsonb_build_object('7', name) end $$;

-- Players whom others can find, with names for the fields of their documents.

create view players_as_written as select id, owners, fields, past, is_ranked, (fields->>'3')::int as level, fields->>'5' as seen,
    (fields->>'6')::bigint as told_at, (fields->>'10')::bigint as arena, (fields->>'12')::int as trophies,
    (fields->>'16')::boolean as has_won_all, (fields->>'17')::bigint as level_won_at, lower(fields->>'18') as country,
    (fields->>'6')::bigint / 864000000000 as day, days from league where not is_left;
create view players as select id, owners, renamed(fields, name) as fields,
    past, is_ranked, level, seen, told_at, arena, trophies, has_won_all, level_won_at, country, day, days
    from players_as_written left join moderation using (id) where moderation.id is null or name is not null;

-- records has a row for each account. fields is null before the first record and after a deletion, which adds 1 to life. Each write sets a new random
-- stamp, which never comes back, even after a crash. sign_ins has the account for each way to sign in, and the key that its passes name: a way that
-- was removed and added again has another key. ended_passes has the invalid passes.

create table records(account text primary key, life int not null default 0, stamp uuid not null default gen_random_uuid(),
    fields jsonb compression lz4, gifts jsonb not null default '[]');
create table sign_ins(name text primary key, account text not null, key text not null default '');
create table ended_passes(id text primary key, ended date not null default current_date);

create index sign_ins_account on sign_ins (account);
create index player_ids_owner on player_ids (owner, since);
create index base_users_day on base_users (written);
create index black_list_user_day on black_list_user (written);
create index league_day on league (written);

-- New entries of these indexes go to their place at once. Each search would read a list of up to 4 MB with those that wait.

create index base_users_owners on base_users using gin (owners) with (fastupdate = off);
create index black_list_user_owners on black_list_user using gin (owners) with (fastupdate = off);
create index league_owners on league using gin (owners) with (fastupdate = off);

-- Indexes for searches, in this order: players by the ten minutes and by the day of their last visit, arena, arena of players who have won all
-- levels, ranking of the world, ranking of a country.

create index league_found on league ((fields->>'5'), ((fields->>'3')::int)) where not is_left;
create index league_found_on on league (((fields->>'6')::bigint / 864000000000), ((fields->>'3')::int)) where not is_left;
create index league_in_arena on league (((fields->>'10')::bigint), ((fields->>'3')::int)) where not is_left and (fields->>'12')::int > 0;
create index league_in_last_arena on league (((fields->>'10')::bigint), ((fields->>'3')::int))
    where not is_left and (fields->>'12')::int > 0 and (fields->>'16')::boolean;
create index league_rankings on league
    (is_ranked desc, ((fields->>'3')::int) desc, ((fields->>'12')::int) desc, ((fields->>'17')::bigint)) where not is_left;
create index league_rankings_of on league (lower(fields->>'18'), is_ranked desc, ((fields->>'3')::int) desc,
    ((fields->>'12')::int) desc, ((fields->>'17')::bigint)) where not is_left;

-- For partial indexes, PostgreSQL keeps no statistics of their expressions. Without these, searches in an arena read all players.

create statistics league_arena on ((fields->>'10')::bigint) from league;
create statistics league_won_all on ((fields->>'16')::boolean) from league;
