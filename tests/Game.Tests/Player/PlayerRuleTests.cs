using Fernwick;

namespace Game.Tests;

public sealed class PlayerRuleTests : IDisposable
{
    readonly RuleWorld _world = new();
    readonly PlayerRecord _record = new();

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData(1, 3)]
    [InlineData(3, 3)]
    [InlineData(5, 0)]
    [InlineData(0, 0)]
    public void The_parade_skips_wagons_that_were_bought(int id, int current)
    {
        _world.With(new NeverEndingParadeData { ID = 1, goodsIDType = GoodsIDType.Shop, goodsID = 10 },
            new() { ID = 2, goodsIDType = GoodsIDType.Shop, goodsID = 11 },
            new() { ID = 3, goodsIDType = GoodsIDType.Reward, goodsID = 10 });
        _record.paradeID = id;
        _record.purchasedShopItemDataList = [new() { id = 10 }, new() { id = 11 }];
        Assert.Equal(current, _record.GetCurrNeverEndingParadeID());
    }

    [Fact]
    public void A_skill_is_unlocked_in_every_group_that_has_it()
    {
        _world.With(new SkillGroupData { ID = 1, skillIDs = [7, 8] }, new() { ID = 2, skillIDs = [9] },
            new() { ID = 3, skillIDs = [7] });
        Assert.True(_record.UnlockSkill(7));
        Assert.False(_record.UnlockSkill(7));
        Assert.Equal([1, 3], _record.userSkillData!.userSkillGroupDataList.Select(group => group.ID));
        Assert.False(_record.UnlockSkill(99));
    }

    [Theory]
    [InlineData(4, false, true)]
    [InlineData(5, false, false)]
    [InlineData(0, true, false)]
    public void A_mission_is_achieved_at_its_goal_or_when_marked(int progress, bool marked, bool isOpen)
    {
        _world.With(new MissionData { ID = 1, missionGoalCount = 5 });
        var bingo = new BingoMissionData { missionDataList = [new() { ID = 1, progress = progress, isAchieved = marked }] };
        Assert.Equal(isOpen, bingo.HasPlayingMission());
    }

    [Fact]
    public void A_daily_bonus_waits_on_each_new_day()
    {
        _world.With(new ContentsOpenData { contentsOpenType = ContentsOpenType.DailyBonus });
        Assert.True(_record.CanObtainDailyBonus(_world.Now));
        _record.lastObtainedDailyBonusTicks = _world.Now.Ticks;
        Assert.False(_record.CanObtainDailyBonus(_world.Now.AddHours(11)));
        Assert.True(_record.CanObtainDailyBonus(_world.Now.AddHours(12)));
    }

    /// <summary>Videos, and what the law says about them, depend on the age.</summary>
    [Fact]
    public void A_child_is_a_year_older_after_a_year()
    {
        _world.WithPlayer(null).Now = new(2027, 6, 15);
        LocalSaveManager.I.SetAge(12);
        _world.Now = new(2028, 6, 14);
        Assert.Equal(12, LocalSaveManager.I.GetAge());
        _world.Now = new(2028, 6, 15);
        Assert.Equal(13, LocalSaveManager.I.GetAge());
    }

    /// <summary>The battery of the clock is empty at the first start, or at a later one.</summary>
    [Theory]
    [InlineData(9, 9)]
    [InlineData(28, 28)]
    public void A_clock_that_begins_in_1970_does_not_change_the_age(int age, int later)
    {
        _world.WithPlayer(null).Now = new(1970, 1, 1);
        LocalSaveManager.I.SetAge(age);
        Assert.Equal(age, LocalSaveManager.I.GetAge());
        _world.Now = new(2026, 12, 25);
        Assert.Equal(later, LocalSaveManager.I.GetAge());
        _world.Now = new(2035, 1, 1);
        LocalSaveManager.I.SetAge(age);
        _world.Now = new(1970, 1, 1);
        Assert.InRange(LocalSaveManager.I.GetAge(), 1, age);
    }

    [Fact]
    public void Play_data_is_inserted_before_the_last_category_with_a_larger_ID()
    {
        _record.GetUserPlayData(2);
        _record.GetUserPlayData(3);
        Assert.Equal(0, _record.GetUserPlayData(1).winStreakCount);
        Assert.Equal([2, 1, 3], _record.userPlayDataList.Select(play => play.levelCategoryID));
    }

    [Fact]
    public void An_event_with_levels_goes_from_stage_to_stage_and_ends()
    {
        var run = new AllStarArenaPlayData();
        Assert.False(run.GoNextLevel());
        Assert.Equal((1, 1), (run.currStage, run.currLevel));
        run.stageDataList = [new() { stage = 1, levelDataList = [new() { stageLevel = 2 }, new() { stageLevel = 1 }] },
            new() { stage = 2, levelDataList = [new() { stageLevel = 1 }] }];
        Assert.Same(run.stageDataList[0].levelDataList[1], run.GetCurrLevelData());
        Assert.True(run.GoNextLevel());
        Assert.True(run.GoNextLevel());
        Assert.Equal((2, 1), (run.currStage, run.currLevel));
        Assert.False(run.GoNextLevel());
        Assert.Equal((0, 0, 4), (run.currStage, run.currLevel, run.currRound));
        _world.Constants.allStarArenaRoundMax = 4;
        Assert.False(run.IsFinished());
    }

    [Theory]
    [InlineData("")]
    [InlineData("Grüße, 안녕")]
    public void An_encrypted_text_can_be_decrypted(string text)
    {
        Assert.Equal(text, Cipher.Decrypt(Cipher.Encrypt(text).Replace('+', ' ')));
        Assert.NotEqual(text, Cipher.Encrypt(text));
    }
}
