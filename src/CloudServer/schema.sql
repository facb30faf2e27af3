-- Tables change in steps, which every server takes once when it starts, while others run. A step that was released never changes: add
-- another one at the end. An index is a step of its own and is made with "create index concurrently"; all else of a step is one change.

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

-- League and race; the arena; the arena past the last level; the world's best hundred, and a country's.
create index league_seen on league ((fields->>'5'), ((fields->>'3')::int));
create index league_arena on league (((fields->>'10')::bigint), ((fields->>'3')::int));
create index league_last on league (((fields->>'10')::bigint), ((fields->>'3')::int)) where (fields->>'16')::boolean;
create index league_best on league (((fields->>'3')::int) desc, ((fields->>'12')::int) desc, ((fields->>'17')::bigint));
create index league_best_of on league (lower(fields->>'18'), ((fields->>'3')::int) desc, ((fields->>'12')::int) desc, ((fields->>'17')::bigint));

-- Of two documents in one the higher holds; what lies inside of both is merged too.
create function merged(low jsonb, high jsonb) returns jsonb language sql immutable parallel safe as $$
    select case when jsonb_typeof(low) = 'object' and jsonb_typeof(high) = 'object' then low || coalesce(
        (select jsonb_object_agg(key, case when jsonb_typeof(value) = 'object' then merged(low->key, value) else value end) from jsonb_each(high)), '{}')
    else high end
$$;

-- step 2: what others see of a player is kept with how it was when contests ended, and with how it began. What is written anew at every
-- visit goes when nobody has written it for long.

alter table league add began jsonb, add past jsonb compression lz4, add written date not null default current_date;
alter table base_users add written date not null default current_date;
alter table black_list_user add written date not null default current_date;

-- What everybody has asked for, as all servers have counted it. It may be lost.
create unlogged table spent(name text primary key, total bigint not null, at timestamptz not null default now());

-- step 3: documents from before they had a shape may be of any size.

delete from league where pg_column_size(fields) > 8192;
delete from base_users where pg_column_size(fields) > 8192;
delete from black_list_user where pg_column_size(fields) > 8192;

-- step 4
create index concurrently league_day on league (written);

-- step 5
create index concurrently base_users_day on base_users (written);

-- step 6
create index concurrently black_list_user_day on black_list_user (written);

-- step 7: the record of each account: none before the first one, and after a deletion, which begins another life. Each write has a stamp of
-- its own, which no crash can bring back. sign_ins tells where each way to sign in leads, ended_passes which passes count no longer.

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

-- step 8: an ID that others can read belongs to whoever had it first: an account, or a computer without one.

create table player_ids(id text primary key, owner text not null, since timestamptz not null default now());
insert into player_ids (id, owner) select id, coalesce((select account from records where account = any(owners) limit 1), owners[1])
    from league where cardinality(owners) > 0;
insert into player_ids (id, owner) select fields->>'12', account from records where length(fields->>'12') between 1 and 100 on conflict do nothing;
create index player_ids_owner on player_ids (owner, since);

-- step 9: what the fields of a player's document are called. Rankings show whom the server has known for long enough.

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

-- step 12: servers from before ask without them, only more slowly. A record is written faster, too, when no index looks into it.

drop index league_best, league_best_of, records_support;

-- step 13: days counts the later days on which a player has written a document, busy_until is the time that all wins have taken at least. Both
-- limit what a document may say (LeagueRules.Bound). Players from before count as known for long. began is no longer read. An ID keeps the last
-- results of a deleted document.

alter table league add days int not null default 1000, add busy_until bigint not null default 0;
alter table league alter days set default 0;
alter table player_ids add last jsonb, add busy_until bigint not null default 0;
create or replace view players as select id, owners, fields, past, is_ranked, (fields->>'3')::int as level, fields->>'5' as seen,
    (fields->>'6')::bigint as told_at, (fields->>'10')::bigint as arena, (fields->>'12')::int as trophies,
    (fields->>'16')::boolean as has_won_all, (fields->>'17')::bigint as level_won_at, lower(fields->>'18') as country,
    (fields->>'6')::bigint / 864000000000 as day from league;

-- step 14: players of the last days, where few are here at the same time.
create index concurrently league_seen_on on league (((fields->>'6')::bigint / 864000000000), ((fields->>'3')::int));
