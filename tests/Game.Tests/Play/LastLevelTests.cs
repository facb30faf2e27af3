using Fernwick;

namespace Game.Tests;

public sealed class LastLevelTests
{
    [Fact]
    public void After_the_last_level_the_player_reads_that_more_are_coming()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetDatas<ReleaseLevelData>().Max(static row => row.releaseLevel) + 1,
            ContentsOpenType.SingleQuest);
        visitor.LookAround();
        visitor.Tap("wish");
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.ComingSoon);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_end_of_the_levels_is_announced_at_one_arrival_only()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        List<PopupID> opened = [];
        visitor.Opened += opened.Add;
        visitor.GoTo(DataManager.I.GetDatas<ReleaseLevelData>(DataManager.Key.ReleaseLevelData).Max(static row => row.releaseLevel) + 1,
            ContentsOpenType.SingleQuest);
        visitor.LookAround();
        Assert.Contains(PopupID.ComingSoon, opened);
        opened.Clear();
        visitor.ComeIn();
        visitor.LookAround();
        Assert.Empty(opened);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void After_the_last_level_the_play_button_leads_on_even_if_the_fair_has_news()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetDatas<ReleaseLevelData>().Max(static row => row.releaseLevel) + 1,
            ContentsOpenType.BasicMission, ContentsOpenType.AllStarArena);
        visitor.LookAround(PopupID.ComingSoon);
        visitor.Tap("join");
        visitor.LookAround(PopupID.AllStarArenaStart);
        visitor.Press(Key.Escape);
        visitor.LookAround();
        Assert.Equal((PopupID.None, false), (Visitor.Popup, UIManager.IsDimmerEnabled()));

        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup != PopupID.None);
        Assert.Equal(PopupID.AllStarArenaStart, Visitor.Popup);
    }

    [Fact]
    public void After_the_last_level_the_carnival_follows_if_the_arena_was_refused()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(DataManager.I.GetDatas<ReleaseLevelData>().Max(static row => row.releaseLevel) + 1,
            ContentsOpenType.GrandCarnival, ContentsOpenType.AllStarArena);
        Global.ChangeNotes(static notes => notes.endToldAtLevel = Visitor.Player.Level);
        visitor.LookAround();
        visitor.Find("arena")!.Require<UIButton>().Press();
        visitor.LookAround(PopupID.AllStarArenaStart);
        visitor.Press(Key.Escape);
        visitor.LookAround();

        // The new wagons are shown first.
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup != PopupID.None);
        Assert.Equal(PopupID.GrandCarnival, Visitor.Popup);
    }

    [Fact]
    public void The_last_level_is_played_like_all_others()
    {
        using var world = new RuleWorld();
        DataManager.Init();
        var last = DataManager.I.GetDatas<ReleaseLevelData>().Max(static row => row.releaseLevel);
        Assert.Equal((false, true), (LevelFiles.IsOverAllLevel(1, last, true), LevelFiles.IsOverAllLevel(1, last + 1, true)));
    }

    [Fact]
    public void Every_very_hard_level_brings_a_present()
    {
        using var world = new RuleWorld();
        DataManager.Init();
        var hard = DataManager.I.GetDatas<TryDifficultySequenceData>()
            .Where(static row => row.displayDifficultyType == DisplayDifficultyType.VeryHard).Select(static row => row.level);
        Assert.All(hard, static level => Assert.NotNull(DataManager.I.GetLevelMilestoneRewardData(level)));
    }

    [Fact]
    public void No_chest_up_to_level_100_looks_smaller_than_the_one_before()
    {
        using var world = new RuleWorld();
        DataManager.Init();
        var chests = DataManager.I.GetDatas<LevelMilestoneRewardData>()
            .Where(static row => row.ID <= 100).OrderBy(static row => row.ID)
            .Select(static row => DataManager.I.GetRewardData(row.rewardID)!).ToArray();
        Assert.True(chests.Length > 5);
        foreach (var (before, after) in chests.Zip(chests.Skip(1)))
            Assert.True(after.gold >= before.gold && CountOtherThings(after) >= CountOtherThings(before), $"{before.ID}, {after.ID}");

        static int CountOtherThings(GameRewardData chest) => Math.Sign(chest.energy) + chest.boosterIDs.Length + chest.prePlayBoosterTypes.Length
            + chest.timeBasedItemTypes.Length;
    }
}
