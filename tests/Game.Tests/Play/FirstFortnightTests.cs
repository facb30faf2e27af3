using Fernwick;

namespace Game.Tests;

public sealed class FirstFortnightTests
{
    /// <summary>Popups that open by themselves. Reward boxes and guides are left out, because they only follow these popups.</summary>
    static readonly PopupID[] _speakers =
    [
        PopupID.DailyBonus, PopupID.SingleQuest, PopupID.BasicMissionPlay, PopupID.BasicMissionOnGoing, PopupID.NeverEndingParade,
        PopupID.BingoMission, PopupID.ForestLeagueStart, PopupID.PonyRacePlay, PopupID.GrandCarnival,
    ];

    [Fact]
    public void The_season_greets_when_its_first_event_opens()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 4, 5, 8, 0, 0)));
        var greetedAt = new List<int>();
        visitor.Opened += popup =>
        {
            if (popup == PopupID.ResourceThemeShow) greetedAt.Add(Visitor.Player.Level);
        };
        visitor.Enter();
        var first = DataManager.I.GetContentsOpenLevel(ContentsOpenType.SeasonPackage);
        for (var level = first - 2; level <= first + 2; level++)
        {
            visitor.GoTo(level, ContentsOpenType.SeasonPackage);
            visitor.LookAround();
        }
        Assert.Equal([first], greetedAt);
    }

    /// <summary>Each popup has an arrival of its own, even on a day that begins with the daily bonus.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_season_greets_before_its_event_opens_unless_the_player_has_seen_the_event(bool knows)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2026, 12, 25, 8, 0, 0)));
        var (arrival, heard) = (0, new List<(int Arrival, PopupID Popup)>());
        visitor.Opened += popup =>
        {
            if (popup is PopupID.ResourceThemeShow or PopupID.SeasonEvent1) heard.Add((arrival, popup));
        };
        visitor.Enter();
        visitor.GoTo(32, ContentsOpenType.SeasonEvent3, ContentsOpenType.DailyBonus);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        Assert.Empty(heard);
        if (knows) visitor.Tap("decoration");
        for (var level = 0; level < 4; level++)
        {
            visitor.StartLevel();
            arrival++;
            visitor.WinLevel(0);
            visitor.LeaveResult(goesHome: true);
        }
        Assert.Equal(knows ? [PopupID.SeasonEvent1] : new[] { PopupID.ResourceThemeShow, PopupID.SeasonEvent1 },
            heard.Select(static one => one.Popup).Distinct());
        Assert.Equal(heard.Count, heard.DistinctBy(static one => one.Arrival).Count());
    }

    [Fact]
    public void A_touch_closes_the_greeting_of_a_season_after_a_moment()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 4, 5, 8, 0, 0)));
        visitor.Enter();
        visitor.GoTo(23, ContentsOpenType.SeasonPackage);
        var since = 0d;
        visitor.Opened += popup => since = popup == PopupID.ResourceThemeShow ? visitor.World.Clock.Now : since;
        visitor.LookAround(PopupID.ResourceThemeShow);
        visitor.Wait(0.2f);
        visitor.Tap(visitor.World.Screen.Size / 2);
        visitor.Until(static () => Visitor.Popup != PopupID.ResourceThemeShow);
        Assert.InRange(visitor.World.Clock.Now - since, 1.5, 2);
    }

    /// <summary>The button of the level lies below the greeting.</summary>
    [Fact]
    public void A_double_tap_on_the_greeting_of_a_season_only_closes_it()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 4, 5, 8, 0, 0)));
        visitor.Enter();
        visitor.GoTo(23, ContentsOpenType.SeasonPackage);
        visitor.LookAround(PopupID.ResourceThemeShow);
        visitor.Wait(2);
        var level = visitor.Find("play")!;
        visitor.Tap(level);
        visitor.Wait(0.15f);
        visitor.Tap(level);
        visitor.Wait(2);
        Assert.Equal(PopupID.None, Visitor.Popup);
        visitor.Tap(level);
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The player plays ten minutes a day. `evenings`: the level that the player has reached on each evening.</summary>
    [Fact]
    public void At_most_two_popups_open_at_an_arrival_and_each_has_its_turn()
    {
        int[] evenings = [6, 9, 13, 17, 20, 23, 27, 30, 34, 37, 41, 44, 47, 50, 53, 56, 57];
        var clock = new MovedClock(new(2027, 4, 5, 8, 0, 0));
        var (arrival, seen) = (new HashSet<PopupID>(), new HashSet<PopupID>());
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.Opened += popup =>
        {
            arrival.Add(popup == PopupID.BasicMissionPlay ? PopupID.BasicMissionOnGoing : popup);
            Assert.False(popup == PopupID.ShopItemPackageDetail && Visitor.Player.CanObtainDailyBonus(clock.Now),
                "An offer before the day's present");
        };
        visitor.GoTo(5);
        for (var day = 0; day < evenings.Length; day++)
        {
            clock.Now = new DateTime(2027, 4, 5, 8, 0, 0, DateTimeKind.Utc).AddDays(day);
            // The island has used all energy.
            Visitor.ChangeRecord(static record => record.AddEnergy_Rewarded(-record.GetEnergy()));
            while (Visitor.Player.Level < evenings[day])
            {
                visitor.Wait(1.2f);
                visitor.StartLevel();
                EndArrival();
                visitor.WinLevel(6);
                visitor.LeaveResult(goesHome: Visitor.Player.Level >= evenings[day]);
                EndArrival();
            }
            // Don't leave a level open overnight.
            if (Visitor.Page != PageID.InGame) continue;
            visitor.Level.GiveUp(() => visitor.Level.ExitInGame());
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);
            visitor.LookAround();
            EndArrival();
        }
        Assert.Equal(_speakers.Except([PopupID.BasicMissionPlay]).Order(), seen.Intersect(_speakers).Order());
        Assert.Empty(visitor.Errors);

        void EndArrival()
        {
            var spoke = arrival.Intersect(_speakers).ToArray();
            Assert.True(spoke.Length <= 2, $"Level {Visitor.Player.Level}: {string.Join(", ", spoke)}");
            Assert.False(spoke.Length > 0 && arrival.Contains(PopupID.ShopItemPackageDetail), $"Level {Visitor.Player.Level}: an offer among others");
            seen.UnionWith(arrival);
            arrival.Clear();
        }
    }
}
