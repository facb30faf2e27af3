using Fernwick;

namespace Game.Tests;

/// Who plays by "Next" alone.
public sealed class NextTests
{
    const int First = 5, Last = 42;

    /// In which a level begins by itself, also behind a chest.
    const float Patience = 15;

    [Fact]
    public void Next_leads_straight_into_nearly_every_level_and_never_meets_two_windows()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        while (Visitor.Player.Level < First) GoOn(visitor);
        List<PopupID> opened = [], met = [];
        visitor.Opened += opened.Add;
        for (var level = First; level <= Last; level++)
        {
            opened.Clear();
            if (GoOn(visitor)) continue;
            // Bubbles in a window are none themselves.
            opened.RemoveAll(static id => id is PopupID.RewardTooltip or PopupID.MsgModeless);
            // The first fair task may be done by then.
            met.Add(opened[^1] == PopupID.BasicMissionOnGoing ? PopupID.BasicMissionPlay : opened[^1]);
            Assert.True(opened.Count == 1, $"{level}: {string.Join(' ', opened)}");
            visitor.LookAround(PopupID.PrePlay);
            if (Visitor.Popup != PopupID.PrePlay && !IsPlaying(visitor)) visitor.Tap("play");
            visitor.Until(() => Visitor.Popup == PopupID.PrePlay || IsPlaying(visitor));
            if (Visitor.Popup == PopupID.PrePlay) visitor.Tap("play");
            visitor.Until(() => IsPlaying(visitor));
        }
        Assert.Equal([PopupID.PrePlay, PopupID.DailyBonus, PopupID.SingleQuest, PopupID.PrePlay, PopupID.ForestLeagueStart, PopupID.SeasonPackage,
            PopupID.BasicMissionPlay, PopupID.NeverEndingParade, PopupID.BingoMission], met);
        Assert.Empty(visitor.Errors);
    }

    /// Whether the next level has begun without another touch, but one on what a chest has brought.
    static bool GoOn(Visitor visitor)
    {
        visitor.WinLevel(0);
        visitor.Tap("next");
        visitor.Until(static () => Visitor.Page == PageID.LoadingOutGame);
        for (var time = 0f; time < Patience && !IsPlaying(visitor); time += 0.5f)
        {
            if (Visitor.Popup == PopupID.Reward) visitor.Press(Key.Escape);
            visitor.Wait(0.5f);
        }
        return IsPlaying(visitor);
    }

    static bool IsPlaying(Visitor visitor) => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play;

    /// Its introduction waits there for who comes.
    [Fact]
    public void What_a_win_has_opened_stands_on_the_result_and_a_touch_leads_there()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetContentsOpenLevel(ContentsOpenType.ForestLeague) - 1, ContentsOpenType.ForestLeague);
        visitor.StartLevel();
        visitor.WinLevel(0);
        var news = visitor.World.Root.Find<UIOpeningNews>(false)!.Node;
        Assert.Contains(StringDataManager.I.GetString("league.title"), news.Find<Text>()!.Value);
        visitor.Wait(5);
        visitor.Tap(news);
        visitor.Until(static () => Visitor.Popup == PopupID.ForestLeagueStart);
        Assert.Empty(visitor.Errors);
    }

    /// Whoever never comes to the fair hears of it there. The league speaks after that.
    [Fact]
    public void What_a_win_has_brought_to_its_end_stands_on_the_result()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(45, ContentsOpenType.NeverEndingParade);
        visitor.LookAround();
        Visitor.ChangeRecord(static record => record.paradeMission!.progress = record.paradeMission.GetRow()!.missionGoalCount - 1);
        visitor.StartLevel();
        visitor.WinLevel(0);
        var news = visitor.World.Root.Find<UIOpeningNews>(false)!;
        Assert.Equal("The next parade wagon is open!", news.Node.Find<Text>()!.Value);
        var league = visitor.World.Root.Find<UILeagueNews>()!.Node;
        league.Active = true;
        news.SetInfo(null, null, visitor.World.Root.Find<ParadeProgress>(), league);
        Assert.Equal((true, false), (news.Node.Active, league.Active));
        visitor.Until(() => league.Active);
        Assert.False(news.Node.Active);
        Assert.Empty(visitor.Errors);
    }
}
