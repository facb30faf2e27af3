using Fernwick;

namespace Game.Tests;

/// <summary>Fair tasks as the player meets them: their introduction, their rewards, and the tasks that follow.</summary>
public sealed class FairTaskVisitTests
{
    /// <summary>A finished mission opens with its prize.</summary>
    [Theory]
    [InlineData(1, PopupID.BasicMissionPlay)]
    [InlineData(40, PopupID.BasicMissionOnGoing)]
    public void Missions_that_were_not_introduced_yet_open_with_their_progress(int progress, PopupID popup)
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.BasicMission);
        visitor.LookAround();
        var goal = DataManager.I.GetMissionData(Visitor.Player.BasicMissionData.currentMissionData!.ID)!.missionGoalCount;
        Visitor.ChangeRecord(record => (record.basicMissionData.currentMissionData!.progress, record.basicMissionData.currentMissionData.isAchieved)
            = (progress, progress >= goal));
        Global.ChangeNotes(static notes => (notes.currentBasicMissionUID, notes.lastShownBasicMissionProgress) = (0, 0));
        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup is not PopupID.None);
        Assert.Equal(popup, Visitor.Popup);
        visitor.Wait(3);
        var gauge = PopupManager.I.GetCurrPopupData()!.Popup!.Node.Find<UICountGauge>()!;
        Assert.Equal($"{Math.Min(progress, goal)} / {goal}", gauge.Node.Find<Text>()!.Value);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The first prize opens the list of tasks. Later, a small prize is only shown in passing.</summary>
    [Fact]
    public void A_finished_fair_task_is_paid_by_itself()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.BasicMission);
        visitor.LookAround();
        var opened = new List<PopupID>();
        visitor.Opened += opened.Add;
        for (var i = 0; i < 2; i++)
        {
            Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
            visitor.World.Root.Find<UINewLobby>()!.ProcessUpdateInfo(afterLevel: true);
            if (i == 0) visitor.LookAround();
        }
        visitor.Until(() => visitor.World.Root.Find<UIGains>(false) is not null);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        Assert.Equal([PopupID.BasicMissionOnGoing, PopupID.Reward], opened);
        Assert.Equal(2, Visitor.Player.BasicMissionData.currentSequence);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The record of another computer has come, in which the task is not finished.</summary>
    [Fact]
    public void No_prize_is_asked_for_while_the_game_begins_anew()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40);
        visitor.LookAround();
        var key = RecordKeeper.MakeKey(Global.Notes!.ID);
        var other = RecordKeeper.I.LoadRecord(key)!.Clone();
        Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
        visitor.World.Root.Find<UINewLobby>()!.ProcessUpdateInfo(afterLevel: true);
        visitor.Until(static () => !ProtocolManager.I.IsRunning);
        RecordKeeper.I.SaveRecord(key, other);
        CloudLink.ShowRefreshLoading();
        visitor.Wait(1);
        Assert.Equal(PageID.LoadingRefresh, Visitor.Page);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Fair_tasks_are_not_introduced_after_the_player_has_taken_a_prize_there()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.BasicMission);
        visitor.LookAround();
        Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
        Global.ChangeNotes(static notes => (notes.currentBasicMissionUID, notes.isShownBasicMissionOnGoingPopup) = (0, false));
        PopupManager.I.Push(PopupID.BasicMissionOnGoing);
        visitor.Tap("claim");
        visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        var opened = new List<PopupID>();
        visitor.Opened += opened.Add;
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        for (var i = 0; i < 2; i++)
        {
            visitor.SkipLevel();
            visitor.ComeIn();
            visitor.LookAround();
        }
        Assert.DoesNotContain(opened, static popup => popup is PopupID.BasicMissionOnGoing or PopupID.BasicMissionPlay);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The task belongs to days that are over. Its prize doesn't lead to the next task of those days.</summary>
    [Fact]
    public void A_late_prize_of_the_fair_tasks_leads_to_the_current_tasks()
    {
        var calendar = new MovedClock(new(2027, 1, 5, 12, 0, 0));
        using var visitor = new Visitor(clock: calendar);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.BasicMission);
        visitor.LookAround();
        Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
        Visitor.ChangeRecord(static record => record.basicMissionData.remainingProgress = 1);
        var old = Visitor.Player.BasicMissionData.UID;
        calendar.Now = calendar.Now.AddDays(3);
        visitor.Until(static () => Visitor.Popup == PopupID.BasicMissionOnGoing);
        visitor.Tap("claim");
        visitor.LookAround();
        var chain = Visitor.Player.BasicMissionData;
        Assert.NotEqual(old, chain.UID);
        Assert.Equal((0, false), (chain.currentMissionData!.progress, BasicMissionChain.IsOver(chain)));
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void New_fair_tasks_replace_finished_and_unfinished_ones(bool isEmptied)
    {
        var calendar = new MovedClock(new(2027, 1, 5, 12, 0, 0));
        using var visitor = new Visitor(clock: calendar);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.BasicMission);
        visitor.Until(static () => Visitor.Popup == PopupID.BasicMissionPlay);
        visitor.LookAround();

        var record = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(Global.Notes!.ID))!;
        var old = record.basicMissionData.UID;
        record.basicMissionData.currentMissionData!.progress = 1;
        if (isEmptied)
        {
            // The last of five tasks is done, and its prize not taken yet.
            var last = BasicMissionChain.Missions[^1];
            record.basicMissionData.currentSequence = BasicMissionChain.Missions.Count - 1;
            record.basicMissionData.currentMissionData = new() { UID = 99, ID = last.ID, progress = last.missionGoalCount, isAchieved = true };
            Global.UpdatePlayer(record);
            PopupManager.I.Push(PopupID.BasicMissionOnGoing);
            visitor.Tap("claim");
            visitor.LookAround();
            Assert.Empty(visitor.World.Root.FindAll<UIBasicMissionIcon>(false));
        }
        calendar.Now = calendar.Now.AddDays(3);
        visitor.Until(static () => Visitor.Popup == PopupID.BasicMissionPlay);
        Assert.Equal((old + 1, 0), (Visitor.Player.BasicMissionData.UID, Visitor.Player.BasicMissionData.currentMissionData!.progress));

        // Finished tasks of the last days are praised once.
        string? Praise() => visitor.Find("before")?.Find<Text>()!.Value;
        Assert.Equal(isEmptied ? StringDataManager.I.GetString("basic_mission.before", 5, 5) : null, Praise());
        visitor.LookAround();
        PopupManager.I.Push(PopupID.BasicMissionPlay);
        visitor.Wait(1);
        Assert.Null(Praise());
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData(2, false)]
    [InlineData(3, true)]
    public void The_last_fair_tasks_are_only_praised_if_most_of_them_were_done(int done, bool isTold)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.BasicMission);
        visitor.LookAround();
        Global.ChangeNotes(notes => notes.basicMissionsDoneBefore = done);
        PopupManager.I.Push(PopupID.BasicMissionPlay);
        visitor.Until(static () => Visitor.Popup == PopupID.BasicMissionPlay);
        Assert.Equal(isTold, visitor.Find("before") is not null);
    }

    [Fact]
    public void The_visitor_of_the_fair_tasks_stands_at_the_tent_with_the_last_thing_brought()
    {
        using var visitor = new Visitor(clock: new MovedClock(new(2027, 1, 5, 12, 0, 0)));
        visitor.Enter();
        visitor.GoTo(60, ContentsOpenType.BasicMission);
        visitor.LookAround();
        var guest = visitor.World.Root.Find<FairTaskGuest>()!.Node.Child("visitor")!;
        Assert.False(guest.IsActive);
        foreach (var task in BasicMissionChain.Missions)
        {
            Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
            visitor.ComeIn();
            visitor.LookAround();
            visitor.Until(() => guest.IsActive && guest.Child("whole")!.Child("thing")!.Require<Image>().Picture == task.GetIcon());
        }
        visitor.Wait(1);
        visitor.Tap(guest.Rect!.WorldBox.Center);
        var thanks = StringDataManager.I.GetString(BasicMissionChain.Row.titleID.Replace(".title", ".letter"));
        visitor.Until(() => visitor.World.Root.FindAll<Text>(false).Exists(text => text.Value == thanks.Replace('\n', ' ')));
        Assert.Empty(visitor.Errors);
    }
}
