using Fernwick;

namespace Game.Tests;

/// From a win to the next level, by as few touches as there can be.
public sealed class NextLevelTests
{
    static void WinAndGoOn(Visitor visitor)
    {
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.Tap(new System.Numerics.Vector2(20, 20));
        visitor.Tap("next");
    }

    /// Also while it is looked up whether there is something to learn.
    [Theory, InlineData(true), InlineData(false)]
    public void Who_goes_on_gets_the_card_of_the_next_level(bool hasLessons)
    {
        const int WayToIsland = 3001;
        using var visitor = new Visitor { HasLessons = hasLessons };
        visitor.Enter();
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.SaveTutorial, new Protocol_SaveTutorial.RequestParam { tutorialID = WayToIsland });
        visitor.GoTo(21, ContentsOpenType.PonyRace);
        WinAndGoOn(visitor);
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.StartInfo.releaseLevel == 22);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void What_the_fair_has_to_say_comes_before()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(21, ContentsOpenType.DailyBonus);
        WinAndGoOn(visitor);
        visitor.Until(static () => Visitor.Popup == PopupID.DailyBonus);
        visitor.Press(Key.Escape);
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        // Once is enough.
        visitor.Press(Key.Escape);
        visitor.Wait(3);
        Assert.Equal(PopupID.None, Visitor.Popup);
    }

    [Fact]
    public void No_tip_on_the_way_is_read_twice_a_day()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(21, ContentsOpenType.PonyRace);
        List<string> read = [];
        for (var level = 0; level < 12; level++)
        {
            WinAndGoOn(visitor);
            visitor.Until(static () => Visitor.Page == PageID.LoadingOutGame);
            visitor.Wait(0.1f);
            read.AddRange(visitor.World.Root.Find<UILoadingOutGame>()!.Node.Find("tips")!.FindAll<Text>(false).Select(static text => text.Key));
            visitor.Until(static () => Visitor.Page == PageID.NewLobby);
        }
        Assert.InRange(read.Count, 5, 11);
        Assert.Equal(read.Distinct(), read);
    }

    [Fact]
    public void A_chest_on_the_way_is_only_taken()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(20, ContentsOpenType.PonyRace);
        WinAndGoOn(visitor);
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        visitor.Wait(2);
        visitor.Tap("claim");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        Assert.Empty(visitor.Errors);
    }

    /// The hint that leads to the island keeps nobody from playing.
    [Fact]
    public void One_touch_on_the_next_level_ends_the_hint_beside_it()
    {
        using var visitor = new Visitor { HasLessons = true };
        visitor.Enter();
        visitor.GoTo(6, ContentsOpenType.Merge);
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        visitor.Wait(2);
        visitor.Tap("claim");
        visitor.Until(static () => Visitor.Popup == PopupID.None && BehaviorTreeManager.I.IsShowing && !UIManager.IsDimmerEnabled());
        visitor.Wait(1);
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        Assert.False(BehaviorTreeManager.I.IsShowing);
    }
}
