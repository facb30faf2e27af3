using Fernwick;

namespace Game.Tests;

/// <summary>Icons of the contents at the fair: their places, sizes and signs.</summary>
public sealed class FairIconVisitTests
{
    [Fact]
    public void Icons_show_when_the_next_bonus_comes_and_what_opens_next()
    {
        var calendar = new MovedClock(new(2027, 1, 5, 12, 0, 0));
        using var visitor = new Visitor(clock: calendar);
        visitor.Enter();
        visitor.GoTo(7);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        Assert.Equal("Level 8", visitor.World.Root.Find<UIComingIcon>()!.Node.Find<UICountdown>()!.Node.Find<Text>()!.Value);

        var sign = visitor.World.Root.Find<UIDailyBonusIcon>()!.Sign;
        Assert.Equal((1, 0), (sign.AlertCount, sign.EndTicks));
        // The daily bonus opens by itself, and a touch anywhere takes it.
        visitor.Until(static () => Visitor.Popup == PopupID.DailyBonus);
        visitor.Wait(1);
        visitor.Tap(new Vector2(20, 500));
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        visitor.LookAround();
        Assert.Equal((0, DailyBonusRules.GetNextDayTicks()), (sign.AlertCount, sign.EndTicks));
        calendar.Now = calendar.Now.AddDays(1);
        visitor.Until(() => sign.AlertCount == 1);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Only large icons show an alert. All icons hang in the same order as in the template.</summary>
    [Theory]
    [InlineData(30)]
    [InlineData(321)]
    public void At_most_three_icons_at_the_fair_are_large(int level)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 6, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(level);
        visitor.LookAround();
        visitor.ComeIn();
        visitor.LookAround();
        var fair = visitor.World.Root.Find<UILobbySigns>()!.Node;
        var ropes = new[] { "left", "right" }
            .Select(rope => fair.Child(rope)!.FindAll<AUILobbyIcon>(false).ConvertAll(static icon => icon.Sign)).ToArray();
        Assert.InRange(ropes.Sum(static signs => signs.Count(static sign => sign.IsLarge)), 1, 3);
        var order = Template.Get("UI/Screens/Lobby/Signs").Model.FindAll<AUILobbyIcon>(true).ConvertAll(static icon => icon.Node.Name);
        foreach (var signs in ropes)
        {
            Assert.Equal(signs.OrderByDescending(static sign => sign.Node.WorldPosition.Y), signs.OrderBy(sign => order.IndexOf(sign.Node.Name)));
            Assert.All(signs, static sign => Assert.True(sign.IsLarge || !sign.Node.FindAll<UINumberBadge>(false)
                .Exists(static badge => badge.Node.Name == "alert"), sign.Node.Name));
        }
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Icons_keep_their_places_when_something_is_done()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(20);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        var before = Places().ToArray();
        visitor.Tap("bonus");
        visitor.Tap("claim");
        visitor.LookAround();
        Assert.Equal(before, Places());
        Assert.Empty(visitor.Errors);

        IEnumerable<(string, float)> Places() => visitor.World.Root.FindAll<AUILobbyIcon>(false)
            .Select(static icon => (icon.Node.Name, icon.Node.WorldPosition.Y));
    }

    /// <summary>The other icons stay in their places even if an event has ended meanwhile. A new icon takes a free place.</summary>
    [Fact]
    public void Each_icon_keeps_its_place_until_the_next_day()
    {
        var clock = new MovedClock(new(2027, 1, 6, 12, 0, 0));
        using var visitor = new Visitor(clock: clock);
        visitor.Enter();
        visitor.GoTo(60);
        visitor.LookAround();
        var before = Places();
        var bingo = Visitor.Player.BingoMissionData;
        ComeBackWith(null);
        Assert.Equal(before.Where(static place => place.Key != "bingo"), Places());
        ComeBackWith(bingo);
        Assert.Equal(before, Places());
        ComeBackWith(null);
        clock.Now = clock.Now.AddDays(1);
        visitor.ComeIn();
        visitor.LookAround();
        Assert.Equal(before["bingo"], Places()["parade"]);
        Assert.Empty(visitor.Errors);

        void ComeBackWith(BingoMissionData? bingo)
        {
            Visitor.ChangeRecord(record => record.bingoMissionData = bingo);
            visitor.ComeIn();
            visitor.LookAround();
        }
        SortedDictionary<string, float> Places() => new(visitor.World.Root.Find<UILobbySigns>()!.Node.FindAll<AUILobbyIcon>(false)
            .ToDictionary(static icon => icon.Node.Name, static icon => icon.Node.WorldPosition.Y));
    }

    [Fact]
    public void An_icon_hangs_in_its_place_even_if_its_arrival_was_not_seen()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.DailyBonus);
        var sign = visitor.World.Root.FindAll<UIDailyBonusIcon>(false)[0].Sign;
        sign.Await(true);
        sign.Node.Parent!.Active = false;
        sign.Await(false);
        sign.Node.Parent.Active = true;
        Assert.Equal(new Vector2(UILobbySign.LargeSize), sign.Node.Find("swinging")!.Scale);
        Assert.Empty(visitor.Errors);
    }
}
