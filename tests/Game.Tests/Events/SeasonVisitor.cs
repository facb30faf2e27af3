using Fernwick;

namespace Game.Tests;

/// <summary>A player of the whole game who meets the events of a season: from the fair, by touching what is there.</summary>
sealed class SeasonVisitor : Visitor
{
    public MovedClock Clock { get; }

    /// <summary>Enters the game. Without a `day`, the winter's first decoration is running.</summary>
    public SeasonVisitor(DateTime? day = null, string folder = "") : this(new MovedClock(day ?? new(2027, 12, 15, 12, 0, 0)), folder) { }

    SeasonVisitor(MovedClock clock, string folder) : base(folder, clock: clock)
    {
        Clock = clock;
        Enter();
    }

    /// <summary>Returns a player at this level for whom only the events of a season are open,
    /// and who has seen what the fair shows at first.</summary>
    public static SeasonVisitor At(int level, DateTime? day = null)
    {
        var visitor = new SeasonVisitor(day);
        visitor.GoTo(level, ContentsOpenType.SeasonPackage, ContentsOpenType.SeasonEvent1, ContentsOpenType.SeasonEvent2,
            ContentsOpenType.SeasonEvent3);
        visitor.LookAround();
        return visitor;
    }

    /// <summary>Adds the progress that won levels would bring, and comes back into the fair.</summary>
    public void ComeBackWith(int missions, int wins = 0)
    {
        ChangeRecord(record =>
        {
            var season = record.seasonDataList![0];
            season.currentObjectiveCount += wins;
            foreach (var mission in season.missionDataList.Take(missions))
                mission.progress = DataManager.I.GetMissionData(mission.ID)!.missionGoalCount;
        });
        World.Root.Find<UINewLobby>()!.ProcessUpdateInfo(afterLevel: true);
    }

    /// <summary>Wins a level in which dew drops were collected: the winter's first decoration asks for them.</summary>
    public void WinWithDewDrops(Action? before = null)
    {
        while (!HasDewDrops()) TapBoard();
        before?.Invoke();
        Level.Result(ResultID.Clear, InGameFailType.None);
        Until(() => Level.State == InGameState.End);

        bool HasDewDrops()
        {
            Until(() => !Level.Logic.IsPlayingOrWaiting());
            Level.MissionManager.GetDestroyedElementInfo(out var ids, out _);
            return ids?.Contains((int)MissionType.Piece_Blue) is true;
        }
    }

    /// <summary>Buys or unwraps parts of the open picture, one after another.</summary>
    public void BuyParts(int count, bool forCoins = false)
    {
        for (var part = 0; part < count; part++)
        {
            Until(static () => Popup == PopupID.SeasonPackage && !UIManager.IsDimmerEnabled());
            Wait(0.5f);
            Tap("buy");
            if (forCoins) Tap("yes");
            TakeReward();
        }
    }

    /// <summary>Checks that a picture of the gallery has replaced the finished event, and doesn't introduce itself.</summary>
    public void AssertNothingPresses()
    {
        Global.ChangeNotes(static notes => notes.seasonHistory.Clear());
        Assert.DoesNotContain(Global.SeasonManager.Activated, static season => season.IsNew);
        LookAround();
        var icon = World.Root.FindAll<UISeasonIcon>(false).Single();
        Assert.Equal(DataManager.I.FindNextContentsEventData(GameTimeManager.UtcNow)!.GetStartTicksInUtc(), icon.Sign.EndTicks);
        Assert.False(icon.Node.Find("lock")!.Active);
        Assert.Equal(Player.Record.encore!.ID, Global.SeasonManager.Encore!.ID);
    }

    // ---- the gallery

    /// <summary>Returns the card of a picture or decoration in the open gallery.</summary>
    public static Node FindCard(Visitor visitor, string folder) => visitor.World.Root.FindAll<UIGalleryCard>()
        .First(card => ASeasonEvent.FindGallery()[card.DataIndex].EventData.folder == folder).Node;

    public static void FinishPictures(PlayerRecord record, params string[] folders)
    {
        foreach (var folder in folders)
            for (var part = 1; part <= 3; part++)
                record.KeepInGallery(DataManager.I.GetAllContentEventDatas().First(row => row.folder == folder), part);
    }

    public static void OwnSmallThings(PlayerRecord record)
    {
        foreach (var row in DataManager.I.GetAllContentEventDatas().Where(static row => row.IsSmall)) record.KeepInGallery(row, 1);
    }
}
