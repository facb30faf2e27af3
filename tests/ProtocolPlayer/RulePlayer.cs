using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

/// <summary>A game without screens, whose player asks the rules for anything, sensible or absurd. The same number plays the same game.</summary>
public sealed class RulePlayer : IDisposable
{
    public const string UserID = "player";

    static readonly JsonSerializerOptions _readable = new() { IncludeFields = true };
    static readonly DateTime _begin = new(2026, 3, 14, 12, 0, 0, DateTimeKind.Utc);

    readonly Random _random;
    readonly RequestMaker _requests;
    readonly MovedClock _clock;
    ProtocolID _lastID;
    ARequestParam? _last;

    public World World { get; }
    public AResponseParam? LastResponse { get; private set; }

    /// <summary>The last request, for the message of a test.</summary>
    public string LastRequest => $"{_lastID} {JsonSerializer.Serialize(_last, _last!.GetType(), _readable)}";

    public RulePlayer(KeyValueStore store, int number)
    {
        (World, _random, _clock) = (new((ulong)number), new(number), new(_begin.AddDays(number)));
        World.Set<TimeProvider>(_clock);
        World.Set(store);
        GameApp.Prepare(World);
        DataManager.Init();
        ConstDataManager.Init();
        new Node(World, "game").Add<Global>();
        if (PlatformData.Load().firstDeviceUniqueIdentifier == "") new PlatformData { firstDeviceUniqueIdentifier = "device" }.Save();
        NotesKeeper.I.LoadNotesOrAdd(UserID);
        _requests = new(_random);
    }

    /// <summary>Waits for the logs of errors, so that the folder can be deleted.
    /// On a busy machine they take longer than a player would wait.</summary>
    public void Dispose()
    {
        var logs = World.Root.Find<LogScheduler>();
        World.Dispose();
        SpinWait.SpinUntil(() => logs?.IsWriting is not true, TimeSpan.FromSeconds(30));
    }

    /// <summary>Returns a hash of everything that belongs to the player: the record, and what a level has used since.</summary>
    public static string Digest(KeyValueStore store) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(
        store.GetText(RecordKeeper.MakeKey(UserID)) + store.GetText(NotesKeeper.MakeUsedBoosterInfoKey(UserID)))));

    /// <summary>Sends the request with which the game starts.</summary>
    public void ComeIn()
    {
        var request = new Protocol_GetPlayerRecord.RequestParam { useReleaseLevel = true };
        request.SetUsedBoosters(LevelNotes.LoadUsedBoosterInfo());
        Ask(ProtocolID.GetPlayerRecord, request);
    }

    /// <summary>Sends a random request. Between two of them time passes, and sometimes the clock is wrong.</summary>
    public void Play()
    {
        _clock.Disturb(_random);
        if (_random.Next(8) == 0)
        {
            UseBooster(_random.Next(1, 5));
            return;
        }
        var (id, request) = _requests.Make(RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(UserID))!, _clock.Now);
        Ask(id, request);
    }

    /// <summary>Uses a booster as a level does: the record only changes later.</summary>
    static void UseBooster(int id)
    {
        var used = LevelNotes.LoadUsedBoosterInfo();
        if (Global.Player is null || Global.Player.GetBoosterCount(id) <= (used.GetBoosterInfo(id)?.count ?? 0)) return;
        used.AddUsedBoosterCount(id, 1, false, false);
        LevelNotes.SaveUsedBoosterInfo(used);
    }

    /// <summary>Sends the last request again.</summary>
    public void Repeat() => Ask(_lastID, _last!);

    /// <summary>Sends a request, and returns its answer.</summary>
    public AResponseParam? Ask(ProtocolID id, ARequestParam request)
    {
        (_lastID, _last, LastResponse) = (id, request, null);
        ProtocolManager.I.Request(id, request, response =>
        {
            LastResponse = response;
            if (response?.record is { } record) Global.UpdatePlayer(record);
        });
        for (var i = 0; i < 3; i++) World.Step(1 / 60f);
        return LastResponse;
    }
}
