-- The record of each account: fields is none before the first one, and after a deletion, which begins another life.
-- Each write has a stamp of its own. A sequence could repeat itself after a crash.
create table if not exists records(account text primary key, life int not null default 0, stamp uuid not null default gen_random_uuid(),
    fields jsonb compression lz4, gifts jsonb not null default '[]');
create index if not exists records_support on records ((fields->>'12'));

-- Where each way to sign in leads, and the passes that count no longer.
create table if not exists sign_ins(name text primary key, account text not null);
create table if not exists ended_passes(id text primary key);
