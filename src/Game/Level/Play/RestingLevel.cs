namespace Fernwick;

/// <summary>A level that rests while the player is at the fair, with all notes of this computer about it. There is one for each category at most.
/// Starting a level of that category leads back into it; others can be played meanwhile.</summary>
public sealed class RestingLevel
{
    public WaitingLevel level = new();
    public BegunLevel begun = new();

    /// <summary>Power-ups that are paid for, but not on the board yet.</summary>
    public List<UsedBoosterInfo.PrePlayBoosterInfo> unplaced = [];

    public sealed class Shelf
    {
        public List<RestingLevel> levels = [];
    }

    public static List<RestingLevel> All => NotesKeeper.I?.GetObject<Shelf>(LocalSaveManager.Key.RestingLevels)?.levels ?? [];

    public static RestingLevel? Find(int levelCategoryID) => All.Find(resting => resting.IsOf(levelCategoryID));

    bool IsOf(int levelCategoryID) => level.startInfo.levelCategoryID == levelCategoryID;

    /// <summary>Returns false if the level was won on another computer meanwhile, or if its event is over.</summary>
    public bool IsStillNext(PlayerRecord record) => level.startInfo.IsStillNext(record) && level.ReadBoard();

    /// <summary>Turns the saved `WaitingLevel` into a resting level. Called after the boosters that were used in it are settled.</summary>
    public static void LayDown()
    {
        if (WaitingLevel.Load() is not { } waiting) return;
        Change(waiting.startInfo.levelCategoryID, new()
        {
            level = waiting, begun = LevelNotes.LoadBegunLevel(), unplaced = LevelNotes.LoadUsedBoosterInfo().unusedPrePlayBoosterInfoList,
        });
        LevelNotes.ForgetWaitingLevel();
        LevelNotes.SaveBegunLevel(new());
        LevelNotes.DeleteUsedBoosterInfo();
    }

    /// <summary>Turns this level into the saved `WaitingLevel` again. If the game ends, its next start continues this level.</summary>
    internal void TakeUp()
    {
        LevelNotes.SaveBegunLevel(begun);
        LevelNotes.SaveUsedBoosterInfo(new() { unusedPrePlayBoosterInfoList = unplaced });
        LevelNotes.KeepUsedBoosters();
        level.Keep();
        Forget();
    }

    internal void Forget() => Change(level.startInfo.levelCategoryID, null);

    static void Change(int levelCategoryID, RestingLevel? resting)
    {
        var levels = All;
        levels.RemoveAll(other => other.IsOf(levelCategoryID));
        if (resting is not null) levels.Add(resting);
        NotesKeeper.I?.SetObject(LocalSaveManager.Key.RestingLevels, new Shelf { levels = levels });
    }
}

/// <summary>Goes on in a resting level, or gives back its price if it can't be continued any more.</summary>
public sealed class Protocol_GoOnInLevel : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GoOnInLevel;

    public sealed class RequestParam : ASettlingRequestParam
    {
        internal RestingLevel Resting { get; private init; } = new();
        public int levelCategoryID;
        public long levelTicks;
        public bool isGone;

        public static RequestParam For(RestingLevel resting, bool isGone)
        {
            var request = new RequestParam
            {
                Resting = resting, isGone = isGone, levelCategoryID = resting.level.startInfo.levelCategoryID, levelTicks = resting.level.levelTicks,
            };
            request.SetBegunLevel(resting.begun);
            request.SetUsedBoosters(new() { unusedPrePlayBoosterInfoList = resting.unplaced });
            return request;
        }
    }

    protected override bool IsDeed(ARequestParam request, AResponseParam response) => false;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var own = (RequestParam)request;
        if (own.isGone)
        {
            own.SettleBoosters(record!);
            own.ReturnPrice(record!);
        }
        else
        {
            (record!.isPlaying, record.levelTicks, record.lastPlayedLevelCategoryID) = (true, own.levelTicks, own.levelCategoryID);
            ForgetDoubleTime(own.Resting.level.startInfo, record, now);
        }
        return new ResponseParam_Empty { record = record };
    }

    /// <summary>Removes double time that began and ended while the level rested:
    /// a level counts double only if double time was active when the level began.</summary>
    static void ForgetDoubleTime(InGameStartInfo level, PlayerRecord record, DateTime now)
    {
        if (level.activatedTimeBasedTypes?.Contains(TimeBasedItemType.HotTime) is not true
            && !record.IsActivatedTimeBasedItem(TimeBasedItemType.HotTime, now.Ticks)) record.RemoveTimeBaseItem(TimeBasedItemType.HotTime);
    }

    protected override void KeepNotes(ARequestParam request, AResponseParam response)
    {
        var own = (RequestParam)request;
        if (own.isGone) own.Resting.Forget();
        else own.Resting.TakeUp();
    }
}
