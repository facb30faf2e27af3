using System.Collections;
using System.Globalization;
using System.Reflection;
using Fernwick;

namespace Game.Tests;

/// Daily gifts, bonuses and wishes come once for each day of the player's own calendar, whatever the clocks do.
public sealed class DayTests : IDisposable
{
    readonly RuleWorld _world = new RuleWorld().WithPlayer(new() { userID = "guest2", level = 40, nextMissionUID = 1, surplusLifeDataList = [] });

    public DayTests() =>
        _world.With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.DailyBonus },
            new() { ID = 2, contentsOpenType = ContentsOpenType.SingleQuest }, new() { ID = 3, contentsOpenType = ContentsOpenType.BasicMission },
            new() { ID = 4, contentsOpenType = ContentsOpenType.Merge });

    public void Dispose() => _world.Dispose();

    static PlayerRecord Record => RuleWorld.Record;

    /// Each visit: the place of the player, the time on the clock there, and a plus when something is due.
    [Theory]
    [InlineData("Europe/Berlin 2027-01-05 23:59 +", "Europe/Berlin 2027-01-06 00:01 +", "Europe/Berlin 2027-01-06 23:59 -",
    "Europe/Berlin 2027-01-09 08:00 +")]
    [InlineData("Europe/Berlin 2026-10-25 00:30 +", "Europe/Berlin 2026-10-25 23:30 -", "Europe/Berlin 2026-10-26 00:01 +")]    // winter time begins
    [InlineData("Europe/Berlin 2027-03-28 23:30 +", "Europe/Berlin 2027-03-29 00:15 +", "Europe/Berlin 2027-03-29 23:59 -")]    // summer time begins
    [InlineData("Europe/Berlin 2027-01-05 00:30 +", "America/New_York 2027-01-04 22:00 -", "America/New_York 2027-01-05 20:00 -",
    "America/New_York 2027-01-06 07:00 +")]
    [InlineData("America/New_York 2027-01-05 20:00 +", "Asia/Tokyo 2027-01-06 19:00 +", "Asia/Tokyo 2027-01-07 07:00 +")]
    [InlineData("Pacific/Honolulu 2027-01-05 10:00 +", "Pacific/Kiritimati 2027-01-06 10:01 +", "Pacific/Honolulu 2027-01-05 10:02 -",
    "Pacific/Honolulu 2027-01-06 10:00 -", "Pacific/Honolulu 2027-01-07 10:00 +")]
    // a clock that was a year ahead, and is put right
    [InlineData("Europe/Berlin 2028-01-05 10:00 +", "Europe/Berlin 2027-01-05 10:05 -", "Europe/Berlin 2027-01-06 10:10 +",
    "Europe/Berlin 2027-01-07 08:00 +", "Europe/Berlin 2027-01-07 09:00 -")]
    // a clock that somebody has set to tomorrow
    [InlineData("Europe/Berlin 2027-01-05 10:00 +", "Europe/Berlin 2027-01-06 10:00 +", "Europe/Berlin 2027-01-05 10:05 -",
    "Europe/Berlin 2027-01-06 11:00 -", "Europe/Berlin 2027-01-07 00:05 +")]
    // a clock that began in the past
    [InlineData("Europe/Berlin 2000-01-01 00:05 +", "Europe/Berlin 2027-01-05 10:00 +", "Europe/Berlin 2027-01-05 11:00 -")]
    public void Each_day_brings_one_bonus_one_wish_and_one_gift(params string[] visits)
    {
        foreach (var what in (ReadOnlySpan<string>)["bonus", "wish", "gift"])
        {
            ForgetClock();
            Record.wish = null;
            foreach (var visit in visits)
            {
                var words = visit.Split(' ');
                _world.Zone = TimeZoneInfo.FindSystemTimeZoneById(words[0]);
                _world.Now = TimeZoneInfo.ConvertTimeToUtc(DateTime.Parse($"{words[1]} {words[2]}", CultureInfo.InvariantCulture), _world.Zone);
                _world.Ask<AResponseParam>(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
                Assert.Equal($"{what}: {visit}",
                    $"{what}: {visit[..^1]}{(what == "bonus" ? TakeBonus() : what == "wish" ? TakeWish() : TakeGift()) switch { true => '+', false => '-' }}");
            }
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void No_wish_comes_again_within_twelve_days_and_each_tells_of_the_next(bool playsMuch)
    {
        Record.lastParadeWinCount = playsMuch ? ConstDataManager.I.Data.singleQuestLargeWinCount : 0;
        var days = Enumerable.Range(0, 40)
            .Select(day => (WishRules.CheckRefreshSingleQuest(Record, _world.Now.AddDays(day))!.ID, Next: WishRules.GetFollowing(Record)!.ID))
            .ToList();
        Assert.Equal(days.Skip(1).Select(static day => day.ID), days.SkipLast(1).Select(static day => day.Next));
        var kinds = days.ConvertAll(static day => DataManager.I.GetMissionData(day.ID)!.missionTypeID);
        for (var i = 0; i + 12 <= kinds.Count; i++) Assert.Distinct(kinds.GetRange(i, 12));
    }

    [Fact]
    public void The_next_wish_avoids_the_kind_that_another_event_asks_for()
    {
        var next = DataManager.I.GetMissionData(ConstDataManager.I.Data.singleQuestMissionList[1])!;
        Record.paradeMission = new() { ID = next.ID };
        WishRules.CheckRefreshSingleQuest(Record, _world.Now);
        Assert.NotEqual(next.missionTypeID, WishRules.GetFollowing(Record)!.missionTypeID);
        Record.paradeMission = null;
        WishRules.CheckRefreshSingleQuest(Record, _world.Now.AddDays(1));
        Assert.Equal(next.ID, WishRules.GetFollowing(Record)!.ID);
    }

    /// The clock is a week ahead for one visit or more, after that day's bonus. Each visit: hours since the start, and a plus if it brings a bonus.
    [Theory]
    [InlineData("0+ 168+ 1- 25- 48+ 72+")]
    [InlineData("0+ 168+ 169- 192+ 216+ 1- 25- 49- 73- 97+ 121+")]
    [InlineData("0+ 168+ 1- 25- 168+ 26- 50- 74+ 98+")]
    [InlineData("0+ 168+ 73- 97+")]
    public void Bonuses_taken_on_wrong_days_replace_those_of_the_next_days(string visits)
    {
        foreach (var take in (ReadOnlySpan<Func<bool>>)[TakeBonus, TakeGift])
        {
            ForgetClock();
            Assert.Equal(visits, Follow(visits, take));
        }
    }

    static void ForgetClock() =>
        (Record.lastFutureTicks, Record.clockSetBackTicks, Record.lastClockTicks, Record.leapFromTicks, Record.leapToTicks) = (0, 0, 0, 0, 0);

    /// Each visit: hours since the last one, and a plus if it brings a bonus. The game is closed between visits, and runs for two hours after an
    /// "h".
    [Theory]
    [InlineData("-48- 24- 24+ -24- 48+")]
    [InlineData("-720- 24- 24- 24-")]
    [InlineData("-48h- 24+")]
    [InlineData("-48h- 21- 1+")]
    [InlineData("168+ -168- 25+ 24+")]
    public void A_clock_that_is_set_back_brings_no_bonus(string visits)
    {
        _world.Ask<AResponseParam>(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
        Assert.Equal(visits, string.Join(' ', visits.Split(' ').Select(visit =>
        {
            var (hours, plays) = (visit[..^1].TrimEnd('h'), visit.Contains('h'));
            GameTimeManager.Watch(0);
            Pass(int.Parse(hours, CultureInfo.InvariantCulture));
            if (plays) Pass(2);
            return $"{hours}{(plays ? "h" : "")}{(TakeBonus() ? '+' : '-')}";
        })));

        void Pass(int hours)
        {
            _world.Now = _world.Now.AddHours(hours);
            _world.Ask<AResponseParam>(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
        }
    }

    string Follow(string visits, Func<bool> take) => string.Join(' ', visits.Split(' ').Select(visit =>
    {
        var hours = visit[..^1];
        _world.Now = new DateTime(2027, 1, 5, 10, 0, 0).AddHours(int.Parse(hours, CultureInfo.InvariantCulture));
        _world.Ask<AResponseParam>(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
        return $"{hours}{(take() ? '+' : '-')}";
    }));

    /// The clock is two weeks ahead for one visit. Each visit: hours since the start, and a plus if it brings pocket money.
    [Fact]
    public void Pocket_money_taken_in_a_wrong_week_replaces_that_of_the_next_week()
    {
        const string Visits = "0+ 336+ 1- 25- 168- 336+";
        ForgetClock();
        Assert.Equal(Visits, Follow(Visits, () => PocketMoney.Give(Record, _world.Now) > 0));
    }

    /// Returns true if a bonus was paid. The fair offers none while the clock is set back.
    bool TakeBonus() => !Record.IsAbusingState()
        && _world.Ask<Protocol_ClaimDailyBonusReward.ResponseParam>(ProtocolID.ClaimDailyBonusReward,
            new Protocol_ClaimDailyBonusReward.RequestParam()).rewardData is not null;

    bool TakeWish()
    {
        WishRules.CheckRefreshSingleQuest(Record, _world.Now);
        if (Record.IsAbusingState() || Record.wish is not { isRewarded: false } wish) return false;
        wish.isAchieved = true;
        return _world.Ask<Protocol_ClaimSingleQuest.ResponseParam>(ProtocolID.ClaimSingleQuest,
            new Protocol_ClaimSingleQuest.RequestParam { missionUID = wish.UID }).rewardData is not null;
    }

    /// Returns true if a gift waits beside the island's board, and removes it.
    bool TakeGift()
    {
        if (Record.mergeData.currentEpisodeID == 0) EpisodeRules.RefreshMergeBoard(Record);
        IslandGift.CheckBring(Record, _world.Now);
        var waiting = Record.mergeData.mergeElementRewardInventoryData.mergeElementRewardDataList;
        var hasCome = waiting.Count > 0;
        waiting.Clear();
        return hasCome;
    }

    /// Sets all times in a record to ten years ahead. The `harmless` fields may stay so: no rule waits for them, or the rule also checks the clock.
    [Fact]
    public void Nothing_waits_for_years_after_the_clock_was_ahead()
    {
        string[] harmless = ["lastLifeFillTicks", "lastTicketFillTicks", "lastEnergyFillTicks", "lastClockTicks", "firstClockTicks",
            "livesPaidUntilTicks", "ticketsPaidUntilTicks", "energyPaidUntilTicks", "leapFromTicks", "leapToTicks", "playedBackTicks",
            "levelTicks", "missedParadeStartTicks", "lastLobbyUpdateTicks", "otherRuns", "lastObtainedHotTimeTicks", "stepUpDataList", "surplusLifeDataList", "surplusTicketDataList",
            "openedLetters", "feats", "timeBasedDataList", "seasonDataList", "encore", "contests",
            "bingoMissionData: addedTicks", "basicMissionData: addedTicks",
            "basicMissionData: startTicks", "paradeMission: addedTicks", "paradeMissionBehind: addedTicks"];
        var record = RichRecord.Make();
        var moments = Moments(record).ToArray();
        foreach (var (_, field, owner) in moments) field.SetValue(owner, RichRecord.Now.AddYears(10).Ticks);
        record.clockSetBackTicks = 0;
        record.NoteTime(RichRecord.Now.Ticks);
        var now = RichRecord.Now.AddHours(25);
        record.NoteTime(now.Ticks);
        var ahead = Array.FindAll(moments, moment => (long)moment.Field.GetValue(moment.Owner)! > now.Ticks)
            .Select(static moment => $"{moment.Name}: {moment.Field.Name}");
        Assert.All(ahead, name => Assert.Contains(harmless, name.StartsWith));
        Assert.False(record.mergeData.mergeBaseElementDataList.Exists(element => element.IsWaiting(now.Ticks)));
    }

    [Fact]
    public void Nothing_waits_after_a_clock_is_accepted_at_once()
    {
        Record.lastFutureTicks = Record.paradeStartTicks = _world.Now.AddDays(179).Ticks;
        _world.Ask<AResponseParam>(ProtocolID.RestoreTimeFromPausedState,
            new Protocol_RestoreTimeFromPausedState.RequestParam { forcedSet = true, lastPausedTicks = _world.Now.Ticks });
        Assert.False(Record.IsAbusingState());
        Assert.InRange(Record.paradeStartTicks, 1, _world.Now.Ticks);
    }

    [Fact]
    public void Wins_in_contests_count_after_the_clock_was_ahead()
    {
        var contests = Record.contests;
        contests.forestLeagueData.lastUpdateTicks = contests.ponyRaceData.lastUpdateTicks = contests.allStarData.lastUpdateTicks =
            Record.lastClockTicks = _world.Now.AddHours(5).Ticks;
        _world.Ask<AResponseParam>(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
        contests = Record.contests;
        Assert.All([contests.forestLeagueData.lastUpdateTicks, contests.ponyRaceData.lastUpdateTicks, contests.allStarData.lastUpdateTicks],
            ticks => Assert.Equal(_world.Now.Ticks, ticks));
    }

    /// Returns all ticks of a record, each with the name of the record's own field that holds them.
    static IEnumerable<(string Name, FieldInfo Field, object Owner)> Moments(object owner, string name = "")
    {
        foreach (var field in owner.GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
        {
            var outer = name == "" ? field.Name : name;
            if (field.FieldType == typeof(long)) yield return (outer, field, owner);
            else if (field.GetValue(owner) is { } part and not string && !field.FieldType.IsValueType)
                foreach (var item in part is IEnumerable list ? list.Cast<object>().Where(static item => item is not (string or ValueType)) : [part])
                    foreach (var moment in Moments(item, outer)) yield return moment;
        }
    }

    // ---- fair tasks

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

    /// If less than two days are left, the tasks of the next days begin at once.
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

    /// Running tasks stay as they began. The next ones follow the player's pace.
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

    /// Hard levels and winning streaks only count more in main levels. `task`, `wish`: sizes of the goals.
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
