using System.Runtime.CompilerServices;
using Fernwick;

namespace Game.Tests;

/// <summary>Players with several computers, each with a folder of its own, and a server with a real database between them.</summary>
public abstract class TwoComputers(CloudServers servers) : IClassFixture<CloudServers>, IDisposable
{
    protected readonly string first = Directory.CreateTempSubdirectory("first").FullName,
        second = Directory.CreateTempSubdirectory("second").FullName, third = Directory.CreateTempSubdirectory("third").FullName;

    public void Dispose()
    {
        _database.Dispose();
        foreach (var folder in (string[])[first, second, third]) Patience.Delete(folder);
    }

    protected const string Nowhere = "http://127.0.0.1:9";

    /// <summary>The clock of all games in a test. It starts at the time of the server.</summary>
    internal MovedClock Clock { get; } = new(DateTime.UtcNow);

    internal Visitor Start(string folder, string? address = null, MovedClock? clock = null)
    {
        var visitor = new Visitor(folder, clock: clock ?? Clock);
        visitor.World.Set(new ServerAddress(new(address ?? servers.Address)));
        return visitor;
    }

    /// <summary>Waits for a condition while the clock goes on. The condition isn't asked while the game restarts.</summary>
    internal void Wait(Visitor visitor, Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string awaited = "")
    {
        visitor.World.Enter();
        visitor.Await(() =>
        {
            Clock.Now = Clock.Now.AddSeconds(1 / 60f);
            return Global.Notes is not null && condition();
        }, awaited);
    }

    /// <summary>Waits until this computer and the server have the same progress.</summary>
    internal void Settle(Visitor visitor) => Wait(visitor, static () =>
        Visitor.Page == PageID.NewLobby && CloudLink.I is { IsFirstSyncCompleted: true, Seen.Record: { } there }
            && !RecordKeeper.I.NotesOn(Global.Notes!.ID).isNew && there.Knows(Record) && !there.Lacks(Record, []));

    /// <summary>`known`: name at the provider that leads to the present account, if another one is added.</summary>
    internal void SignIn(Visitor visitor, string name, string button = "first", string? known = null)
    {
        Wait(visitor, static () => CloudLink.I.Providers.Find("Beech") is not null);
        OpenSettings(visitor);
        var opened = visitor.World.App.OpenedAddress;
        visitor.Tap(button);
        var browser = Task.CompletedTask;
        foreach (var person in (string[])(known is null ? [name] : [known, name]))
        {
            Wait(visitor, () => visitor.World.App.OpenedAddress != opened);
            opened = visitor.World.App.OpenedAddress;
            browser = servers.SignInAs(person, opened);
        }
        Wait(visitor, static () => Visitor.Page == PageID.LoadingRefresh);
        // The browser may learn of the sign-in later than the game.
        Wait(visitor, () => browser.IsCompleted);
        Wait(visitor, static () => Visitor.Page == PageID.NewLobby && Visitor.Popup == PopupID.General);
        // Without this message, the game that was played here would seem to be gone.
        Assert.Equal(PlatformData.Load().userBeforeSignIn != "", Shows(visitor, "under “Saved games”"));
        visitor.Tap("ok");
    }

    /// <summary>Signs in while the game belongs to an account whose pass the server refuses, and so out of that one.</summary>
    internal void LeaveOtherAccount(Visitor visitor, string name, string button = "first")
    {
        Wait(visitor, static () => CloudLink.I.IsPassRefused && CloudLink.I.Providers.Find("Beech") is not null);
        OpenSettings(visitor);
        visitor.Tap(button);
        Wait(visitor, () => visitor.World.App.OpenedAddress != "");
        _ = servers.SignInAs(name, visitor.World.App.OpenedAddress);
        Wait(visitor, static () => Visitor.Popup == PopupID.MsgConfirm);
        visitor.Tap("yes");
        Wait(visitor, static () => Visitor.Popup == PopupID.General);
        visitor.Tap("ok");
        Wait(visitor, static () => Visitor.Page == PageID.LoadingRefresh);
        Wait(visitor, static () => Visitor.Page == PageID.NewLobby);
    }

    internal void SignOut(Visitor visitor)
    {
        OpenSettings(visitor);
        visitor.Tap("first");
        SaysWhereTheGameIs(visitor);
        visitor.Tap("yes");
        Wait(visitor, static () => Visitor.Popup == PopupID.General);
        visitor.Tap("ok");
        Wait(visitor, static () => Visitor.Page == PageID.LoadingRefresh);
        Wait(visitor, static () => Visitor.Page == PageID.NewLobby);
    }

    /// <summary>Checks that a message says where the game of the account stays. Without this message, the game would seem to be gone.</summary>
    static void SaysWhereTheGameIs(Visitor visitor)
    {
        visitor.Wait(0.5f);
        var place = CloudLink.I.GameBefore is not null ? "This game waits in your" : "stays on this computer only";
        Assert.Contains(visitor.World.Root.FindAll<Text>(), text => text.Value.Contains(place));
    }

    internal static bool Shows(Visitor visitor, string text) => visitor.World.Root.FindAll<Text>().Exists(shown => shown.Value.Contains(text));

    /// <summary>Opens the settings, after everything that the fair shows first.</summary>
    internal static void OpenSettings(Visitor visitor)
    {
        while (Visitor.Popup != PopupID.OutGameOption)
        {
            if (Visitor.Popup == PopupID.Reward) visitor.Tap(new Vector2(540, 960));
            else if (visitor.Find(Visitor.Popup == PopupID.None ? "option" : "ok") is { } button) visitor.Tap(button);
            else visitor.Press(Key.Escape);
            visitor.Wait(1);
        }
    }

    internal static void BeginAt(Visitor visitor, int level)
    {
        visitor.Enter();
        GoTo(visitor, level);
    }

    /// <summary>Brings the player to a level, and back into the fair.</summary>
    internal static void GoTo(Visitor visitor, int level)
    {
        visitor.GoTo(level);
        visitor.Wait(3);
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
    }

    // ---- records

    internal static PlayerRecord Record => RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(Global.Notes!.ID))!;

    /// <summary>The server's record of the player who plays here.</summary>
    internal PlayerRecord Stored => PlayerRecord.Tidy(CloudForm.MakeFromDictionaryByAttribute<PlayerRecord>(
        Support.FindRecordOf(Record.userUID!, CloudServers.SupportKey).GetAwaiter().GetResult())!);

    internal void Give(int coins) => Support.Give(Record.userUID!, CloudServers.SupportKey, new() { ["0"] = coins }).GetAwaiter().GetResult();

    readonly Npgsql.NpgsqlDataSource _database = Npgsql.NpgsqlDataSource.Create(servers.Database);

    /// <summary>Returns the level that rivals see, or null if there is no such player.</summary>
    internal int? LevelOf(string id)
    {
        using var question = _database.CreateCommand("select (fields->>'3')::int from league where id = $1");
        question.Parameters.Add(new() { Value = id });
        return question.ExecuteScalar() as int?;
    }

    /// <summary>Copies the records of all accounts, and puts them back when the result is disposed of, like a backup.</summary>
    internal IDisposable BackUp()
    {
        Execute("create table backup as table records; create table backup_sign_ins as table sign_ins");
        return new Ending(() => Execute("""
            delete from records; insert into records table backup; delete from sign_ins; insert into sign_ins table backup_sign_ins;
            drop table backup, backup_sign_ins
            """));
    }

    internal void Execute(string statements)
    {
        using var command = _database.CreateCommand(statements);
        command.ExecuteNonQuery();
    }

    sealed class Ending(Action end) : IDisposable
    {
        public void Dispose() => end();
    }

    /// <summary>Returns the names of all players whom others can find, by their IDs.</summary>
    internal Dictionary<string, string> FindNames()
    {
        using var question = _database.CreateCommand("select id, fields->>'7' from players");
        using var rows = question.ExecuteReader();
        var names = new Dictionary<string, string>();
        while (rows.Read()) names.Add(rows.GetString(0), rows.GetString(1));
        return names;
    }

    internal RemoteCloud Support { get; } = new(new(servers.Address), "", static _ => { });

    /// <summary>Wins many coins, as on an evening at the fair, but no level. Returns all coins of the player.</summary>
    internal static int WinMuch(Visitor visitor)
    {
        var most = DataManager.I.GetDatas<GameRewardData>().MaxBy(static row => row.gold)!.ID;
        for (var i = 0; i < 50; i++) Ask(visitor, ProtocolID.GetReward, new Protocol_GetReward.RequestParam { rewardID = most });
        return Record.GetCoin();
    }

    internal static void Ask(Visitor visitor, ProtocolID id, ARequestParam request)
    {
        ProtocolManager.I.Ask<AResponseParam>(id, request, null, error => throw new InvalidOperationException($"{id}: {error}"));
        visitor.Wait(0.1f);
    }
}
