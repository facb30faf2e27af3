using Fernwick;

namespace Game.Tests;

/// The events of a season as a player meets them: from the fair, by touching what is there.
public sealed class SeasonVisitTests : IDisposable
{
    static readonly DateTime winter = new(2027, 12, 22, 12, 0, 0);

    readonly string folder = Directory.CreateTempSubdirectory("season").FullName;
    readonly Calendar calendar = new();

    public void Dispose() => Directory.Delete(folder, true);

    Visitor VisitAt(int level, DateTime day)
    {
        calendar.Now = day;
        var visitor = new Visitor(folder, clock: calendar);
        visitor.EnterTheFair();
        visitor.GoTo(level);
        return visitor;
    }

    /// What levels would do for the event, and back into the fair.
    static void Advance(Visitor visitor, int missions)
    {
        var record = FakeServer.I.LoadServerUserData(NetworkCommon.MakeServerUserDataKey(Global.UserInfo!.ID))!;
        foreach (var mission in record.contentEventDataList![0].missionDataList.Take(missions)) mission.progress = DataManager.I.GetMissionData(mission.ID)!.missionGoalCount;
        Global.UpdateServerUserInfo(record);
        visitor.World.Root.Find<UINewLobby>()!.ProcessUpdateInfo(true);
    }

    [Fact]
    public void A_decoration_grows_with_each_mission_and_ends_with_the_grand_prize()
    {
        using var visitor = VisitAt(40, winter);
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonEvent1);
        visitor.Wait(1);
        visitor.Tap("close");
        visitor.Until(static () => Visitor.Popup == PopupID.None && !UIManager.IsDimmerEnabled());
        Advance(visitor, 5);
        for (var i = 0; i < 50 && Visitor.Popup != PopupID.None; i++)
        {
            visitor.Wait(0.5f);
            if (i is 2 or 3) Photo.Take(visitor);
            if (Visitor.Popup == PopupID.Reward) { visitor.Wait(1); Photo.Take(visitor); visitor.Press(Key.Escape); visitor.Wait(0.8f); Photo.Take(visitor); }
        }
        Photo.Take(visitor);
        Photo.Sheet("decoration", 5);
        Assert.True(visitor.Errors.Count == 0, string.Join("\n", visitor.Errors));
    }

    [Fact]
    public void A_picture_is_unwrapped_part_by_part()
    {
        using var visitor = VisitAt(40, new(2027, 6, 22, 12, 0, 0));
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage);
        visitor.Wait(1);
        Photo.Take(visitor);
        foreach (var name in new[] { "frame1", "frame2", "frame3" })
        {
            visitor.Tap(visitor.World.Root.FindAll<UIGeneralContentEventFrameDealUnit>().First(unit => unit.Node.Name == name).Node.Rect!.WorldBox.Center + new Vector2(264, 0));
            visitor.Wait(0.25f);
            Photo.Take(visitor);
            visitor.Until(static () => Visitor.Popup == PopupID.Reward);
            visitor.Wait(1.5f);
            Photo.Take(visitor);
            visitor.Press(Key.Escape);
            visitor.Until(static () => Visitor.Popup == PopupID.SeasonPackage);
            visitor.Wait(1);
            Photo.Take(visitor);
        }
        Photo.Sheet("picture", 5);
        Assert.True(visitor.Errors.Count == 0, string.Join("\n", visitor.Errors));
    }

    [Fact]
    public void The_carnival()
    {
        using var visitor = VisitAt(60, new(2027, 4, 7, 12, 0, 0));
        visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalGuide);
        visitor.Wait(1);
        visitor.Press(Key.Escape);
        for (var i = 0; i < 13; i++)
        {
            visitor.Wait(1);
            if (Visitor.Popup == PopupID.GrandCarnival) { Photo.Take(visitor); if (!NetworkLogic.IsGrandCarnivalPlaying(Visitor.Player)) break; visitor.Tap(new Vector2(540, 1300)); }
            visitor.Until(static () => Visitor.Popup == PopupID.GrandCarnivalPrePlay);
            visitor.Wait(1);
            if (i < 5) Photo.Take(visitor);
            visitor.Tap("play");
            visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
            visitor.Wait(2);
            if (i == 0) Photo.Take(visitor);
            visitor.Level.Result(ResultID.Clear, InGameFailType.None);
            visitor.Until(() => visitor.Level.State == InGameState.End);
            visitor.Wait(4);
            if (i == 0) Photo.Take(visitor);
            visitor.Press(Key.Escape);
            visitor.Wait(0.5f);
            if (Visitor.Page == PageID.InGame) visitor.Press(Key.Escape);
            visitor.Until(() => Visitor.Page == PageID.NewLobby);
            visitor.Wait(2.2f);
            if (i < 5) Photo.Take(visitor);
            for (var j = 0; j < 200 && Visitor.Popup != PopupID.GrandCarnivalPrePlay && UIManager.IsDimmerEnabled(); j++)
            {
                visitor.Wait(0.2f);
                if (Visitor.Popup == PopupID.Reward) { visitor.Wait(1); Photo.Take(visitor); visitor.Press(Key.Escape); visitor.Wait(0.9f); Photo.Take(visitor);}
            }
        }
        Photo.Sheet("carnival", 6);
        Assert.True(visitor.Errors.Count == 0, string.Join("\n", visitor.Errors));
    }

    [Fact]
    public void The_dress_of_the_fair_changes_as_a_whole()
    {
        using var visitor = VisitAt(20, new(2027, 11, 25, 12, 0, 0));
        visitor.Until(static () => !UIManager.IsDimmerEnabled() && Visitor.Popup == PopupID.None);
        visitor.Wait(1);
        Photo.Take(visitor);
        calendar.Now = new(2027, 12, 2, 12, 0, 0);
        visitor.World.Root.Find<UINewLobby>()!.ProcessUpdateInfo(true);
        for (var i = 0; i < 9; i++) { visitor.Wait(i < 2 ? 0.2f : 0.5f); if (Visitor.Page is PageID.None or PageID.Intro) Thread.Sleep(100); Photo.Take(visitor); }
        visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        visitor.Wait(1.5f);
        Photo.Take(visitor);
        visitor.Wait(4);
        Photo.Take(visitor);
        Photo.Sheet("theme", 6);
        Assert.True(visitor.Errors.Count == 0, string.Join("\n", visitor.Errors));
    }

    sealed class Calendar : TimeProvider
    {
        public DateTime Now;

        public override DateTimeOffset GetUtcNow() => new(Now, TimeSpan.Zero);
        public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
    }
}
