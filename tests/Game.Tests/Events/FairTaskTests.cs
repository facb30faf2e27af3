using System.Globalization;
using Fernwick;

namespace Game.Tests;

/// <summary>Fair tasks: which ones come on a day, how much they ask for, and until when they count.</summary>
public sealed class FairTaskTests : IDisposable
{
    readonly RuleWorld _world = new RuleWorld().WithPlayer(new() { userID = "guest2", level = 40, nextMissionUID = 1, surplusLifeDataList = [] });

    public FairTaskTests() => _world.With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.SingleQuest },
        new() { ID = 2, contentsOpenType = ContentsOpenType.BasicMission });

    public void Dispose() => _world.Dispose();

    static PlayerRecord Record => RuleWorld.Record;

    void Visit(string time)
    {
        _world.Zone = TimeZoneInfo.FindSystemTimeZoneById("Europe/Berlin");
        _world.Now = TimeZoneInfo.ConvertTimeToUtc(DateTime.Parse(time, CultureInfo.InvariantCulture), _world.Zone);
        _world.Ask<AResponseParam>(ProtocolID.CheckRefreshBasicMission, new Protocol_CheckRefreshBasicMission.RequestParam());
    }

    [Theory]
    [InlineData("2027-01-07 23:59", DayType.Monday, 1)]    // a Thursday, and a minute before the end
    [InlineData("2027-01-08 00:00", DayType.Friday, 3 * 24 * 60)]
    [InlineData("2027-03-27 12:00", DayType.Friday, 35 * 60)]    // the next night is an hour shorter
    [InlineData("2027-03-29 00:00", DayType.Monday, 4 * 24 * 60)]
    public void Fair_tasks_change_at_local_midnight(string time, DayType start, int minutesLeft)
    {
        Record.basicMissionData = new() { UID = 1 };
        Visit(time);
        Assert.Equal(start, DataManager.I.GetBasicMissionData(Record.basicMissionData.ID)!.startOfWeek);
        Assert.Equal(TimeSpan.FromMinutes(minutesLeft),
            new TimeSpan(GameTimeManager.ToUtc(Record.basicMissionData.basicMissionEndTicks) - _world.Now.Ticks));
    }

    /// <summary>If less than two days are left, the tasks of the next days begin at once.</summary>
    [Theory]
    [InlineData("2027-01-06 00:00", DayType.Monday, "2027-01-08 00:00")]    // a Wednesday
    [InlineData("2027-01-06 00:01", DayType.Friday, "2027-01-11 00:00")]
    [InlineData("2027-01-10 22:00", DayType.Monday, "2027-01-15 00:00")]
    public void The_first_fair_tasks_last_for_two_days_at_least(string time, DayType start, string end)
    {
        Visit(time);
        var last = DateTime.Parse(end, CultureInfo.InvariantCulture);
        Visit($"{last.AddMinutes(-1):yyyy-MM-dd HH:mm}");
        Assert.Equal((1u, start, last.Ticks), (Record.basicMissionData.UID,
            DataManager.I.GetBasicMissionData(Record.basicMissionData.ID)!.startOfWeek, Record.basicMissionData.basicMissionEndTicks));
        Visit(end);
        Assert.Equal(2u, Record.basicMissionData.UID);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    [InlineData(80)]
    public void No_two_weeks_of_a_year_bring_the_same_fair_tasks(int pace)
    {
        Record.lastParadeWinCount = pace;
        var weeks = new HashSet<(int, int)>();
        for (var day = new DateTime(2027, 1, 4, 12, 0, 0); day.Year < 2028; day = day.AddDays(7))
            Assert.True(weeks.Add((BasketOn(day), BasketOn(day.AddDays(5)))));

        int BasketOn(DateTime day)
        {
            _world.Now = day;
            return BasicMissionRules.GetActiveBasicMission(Record, GameTimeManager.Now.Ticks)!.ID;
        }
    }

    /// <summary>Running tasks stay as they began. The next ones follow the player's pace.</summary>
    [Fact]
    public void Fair_tasks_ask_for_more_from_players_who_win_more()
    {
        var goals = new List<int>();
        foreach (var (day, pace) in (ReadOnlySpan<(string, int)>)[("05", 10), ("07", 80), ("12", 80), ("19", 30), ("26", 10)])
        {
            Record.lastParadeWinCount = pace;
            Visit($"2027-01-{day} 12:00");
            goals.Add(DataManager.I.GetBasicMissionData(Record.basicMissionData.ID)!.winCount);
        }
        Assert.Equal([0, 0, 50, 27, 0], goals);
    }

    /// <summary>Hard levels and winning streaks bring more progress, but only in main levels. `task`, `wish`: sizes of the goals.</summary>
    [Theory]
    [InlineData(40, 111, 122)]
    [InlineData(790, 65, 117)]
    [InlineData(801, 65, 117)]
    public void Goals_are_smaller_when_no_main_levels_are_left(int level, int task, int wish)
    {
        (Record.level, Record.levelGroupID, Record.useReleaseLevel) = (level, 1, true);
        (Record.lastParadeWinCount, Record.lastParadeMissionCount) = (50, 100);
        Visit("2027-01-05 12:00");
        Assert.Equal((task, wish), (Record.basicMissionData.currentMissionData!.size, WishRules.RefreshSingleQuest(Record, _world.Now).size));
    }

    [Fact]
    public void A_reward_of_last_week_waits_until_it_is_taken()
    {
        Visit("2027-01-05 12:00");
        Record.basicMissionData.currentMissionData!.isAchieved = true;
        var uid = Record.basicMissionData.UID;
        Visit("2027-01-13 12:00");
        Assert.Equal((uid, 0), (Record.basicMissionData.UID, BasicMissionChain.GetEndTicks(Record.basicMissionData)));
        Assert.NotNull(_world.Ask<Protocol_BasicMissionGetReward.ResponseParam>(ProtocolID.BasicMissionGetReward,
            new Protocol_BasicMissionGetReward.RequestParam()).currentGameRewardData);
        Visit("2027-01-13 12:01");
        Assert.NotEqual(uid, Record.basicMissionData.UID);
    }

    [Fact]
    public void The_letter_for_the_last_fair_task_arrives_even_in_a_full_inbox()
    {
        Visit("2027-01-05 12:00");
        var (chain, letters) = (Record.basicMissionData, Record.FareInLetters);
        while (letters.Inbox(Record) is not { } inbox || inbox.Count < letters.InboxMax) letters.PutIntoInbox(Record, "old");
        var missions = BasicMissionRules.GetMissionsOfChain(DataManager.I.GetBasicMissionData(chain.ID)!);
        (chain.currentSequence, chain.currentMissionData!.ID, chain.currentMissionData.isAchieved) = (missions.Count - 1, missions[^1].ID, true);
        _world.Ask<Protocol_BasicMissionGetReward.ResponseParam>(ProtocolID.BasicMissionGetReward, new Protocol_BasicMissionGetReward.RequestParam());
        Assert.Equal(missions[^1].SenderID, Record.openedLetters[^1].source);
    }

    [Theory]
    [InlineData("2027-01-07 23:55", true)]
    [InlineData("2027-01-08 00:01", false)]
    public void A_level_counts_for_the_fair_tasks_that_ran_when_it_began(string began, bool counts)
    {
        Visit("2027-01-05 12:00");
        var mission = Record.basicMissionData.currentMissionData!;
        var elements = DataManager.I.GetMissionData(mission.ID)!.GetMissionTypeData()!.elementIDs;
        var start = TimeZoneInfo.ConvertTimeToUtc(DateTime.Parse(began, CultureInfo.InvariantCulture), _world.Zone);
        new BasicMissionEvent().OnLevelEnd(Record, new(start.AddMinutes(10), Record.level, new Protocol_EndInGame.RequestParam
        {
            success = true, applyContents = true, beganTicks = start.Ticks, remainingMoveCount = 3,
            destroyedElementIDs = elements, destroyedElementCounts = [.. elements.Select(static _ => 1)],
        }));
        Assert.Equal(counts, mission.progress > 0);
    }
}
