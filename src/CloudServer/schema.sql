-- Each collection is a table. fields holds the document, with the numbers of the game's fields as keys; null once the player deleted it.
-- owners are the computers and accounts that may change it.

create sequence if not exists versions;

create table if not exists settings(name text primary key, value text not null);
create table if not exists league(id text primary key, owners text[] not null, version bigint not null default nextval('versions'), fields jsonb compression lz4);
create table if not exists base_users(like league including all);
create table if not exists black_list_user(like league including all);

create index if not exists league_owners on league using gin (owners);
create index if not exists base_users_owners on base_users using gin (owners);
create index if not exists black_list_user_owners on black_list_user using gin (owners);

-- League and race; the arena; the arena past the last level; the world's best hundred, and a country's.
create index if not exists league_seen on league ((fields->>'5'), ((fields->>'3')::int));
create index if not exists league_arena on league (((fields->>'10')::bigint), ((fields->>'3')::int));
create index if not exists league_last on league (((fields->>'10')::bigint), ((fields->>'3')::int)) where (fields->>'16')::boolean;
create index if not exists league_best on league (((fields->>'3')::int) desc, ((fields->>'12')::int) desc, ((fields->>'17')::bigint));
create index if not exists league_best_of on league (lower(fields->>'18'), ((fields->>'3')::int) desc, ((fields->>'12')::int) desc, ((fields->>'17')::bigint));

-- Of two documents in one the higher holds; what lies inside of both is merged too.
create or replace function merged(low jsonb, high jsonb) returns jsonb language sql immutable parallel safe as $$
    select case when jsonb_typeof(low) = 'object' and jsonb_typeof(high) = 'object' then low || coalesce(
        (select jsonb_object_agg(key, case when jsonb_typeof(value) = 'object' then merged(low->key, value) else value end) from jsonb_each(high)), '{}')
    else high end
$$;
