using Fernwick;

namespace Game.Tests;

/// <summary>Players who only touch "Next".</summary>
public sealed class NextButtonVisitTests
{
    const int First = 5, Last = 42;

    /// <summary>Seconds in which the next level begins by itself, even after a chest.</summary>
    const float Patience = 15;

    [Fact]
    public void The_next_button_leads_straight_into_most_levels_and_never_to_two_popups()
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
            // Bubbles in a popup don't count.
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
        // Cards of levels don't count. They open before hard levels, because this player looks at them for long.
        Assert.Equal([PopupID.DailyBonus, PopupID.SingleQuest, PopupID.ForestLeagueStart, PopupID.SeasonPackage, PopupID.BasicMissionPlay,
            PopupID.NeverEndingParade, PopupID.BingoMission], met.Where(static id => id != PopupID.PrePlay));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Returns true if the next level has begun without another touch, except one on the content of a chest.</summary>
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

    /// <summary>The touch opens the invitation to the league.</summary>
    [Fact]
    public void The_result_names_a_newly_opened_event_and_a_touch_leads_there()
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

    /// <summary>Players who never come to the fair learn only here that a wagon is open. News of the league come after that.</summary>
    [Fact]
    public void The_result_names_a_mission_that_the_win_has_finished()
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
        var league = visitor.World.Root.Find<UIContestNews>()!.Node;
        league.Active = true;
        news.SetInfo(null, null, visitor.World.Root.Find<ParadeProgress>(), league);
        Assert.Equal((true, false), (news.Node.Active, league.Active));
        visitor.Until(() => league.Active);
        Assert.False(news.Node.Active);
        Assert.Empty(visitor.Errors);
    }
}
