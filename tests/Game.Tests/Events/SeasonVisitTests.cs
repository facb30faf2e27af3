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
        var visitor = new Visitor(folder);
        calendar.Now = day;
        visitor.World.Set<TimeProvider>(calendar);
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

    sealed class Calendar : TimeProvider
    {
        public DateTime Now;

        public override DateTimeOffset GetUtcNow() => new(Now, TimeSpan.Zero);
        public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
    }
}
