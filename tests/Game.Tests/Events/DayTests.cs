using System.Collections;
using System.Globalization;
using System.Reflection;
using Fernwick;

namespace Game.Tests;

/// <summary>Daily gifts, bonuses and wishes come once for each day of the player's own calendar, whatever the clocks do.</summary>
public sealed class DayTests : IDisposable
{
    readonly RuleWorld _world = new RuleWorld().WithPlayer(new() { userID = "guest2", level = 40, nextMissionUID = 1, surplusLifeDataList = [] });

    public DayTests() =>
        _world.With(new ContentsOpenData { ID = 1, contentsOpenType = ContentsOpenType.DailyBonus },
            new() { ID = 2, contentsOpenType = ContentsOpenType.SingleQuest }, new() { ID = 3, contentsOpenType = ContentsOpenType.BasicMission },
            new() { ID = 4, contentsOpenType = ContentsOpenType.Merge });

    public void Dispose() => _world.Dispose();

    static PlayerRecord Record => RuleWorld.Record;

    /// <summary>Each visit: the place of the player, the time on the clock there, and a plus when something is due.</summary>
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
        foreach (var (what, take) in (ReadOnlySpan<(string, Func<bool>)>)[("bonus", TakeBonus), ("wish", TakeWish), ("gift", TakeGift)])
        {
            ForgetClock();
            Record.wish = null;
            foreach (var visit in visits)
            {
                var words = visit.Split(' ');
                _world.Zone = TimeZoneInfo.FindSystemTimeZoneById(words[0]);
                _world.Now = TimeZoneInfo.ConvertTimeToUtc(DateTime.Parse($"{words[1]} {words[2]}", CultureInfo.InvariantCulture), _world.Zone);
                _world.Ask<AResponseParam>(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
                Assert.Equal($"{what}: {visit}", $"{what}: {visit[..^1]}{(take() ? '+' : '-')}");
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

    /// <summary>The clock is a week ahead for one visit or more, after that day's bonus.
    /// Each visit: hours since the start, and a plus if it brings a bonus.</summary>
    [Theory]
    [InlineData("0+ 168+ 1- 25- 48+ 72+")]
    [InlineData("0+ 168+ 169- 192+ 216+ 1- 25- 49- 73- 97+ 121+")]
    [InlineData("0+ 168+ 1- 25- 168+ 26- 50- 74+ 98+")]
    [InlineData("0+ 168+ 73- 97+")]
    public void Bonuses_taken_while_the_clock_was_ahead_replace_those_of_the_next_days(string visits)
    {
        foreach (var take in (ReadOnlySpan<Func<bool>>)[TakeBonus, TakeGift])
        {
            ForgetClock();
            Assert.Equal(visits, Follow(visits, take));
        }
    }

    /// <summary>Each visit: hours since the start, and the number of letters that it brings.</summary>
    [Theory]
    [InlineData("0:0 72:2 73:0 96:0 168:2")]
    [InlineData("0:0 168:2 1:0 168:0 2:0 168:0 240:2")]
    public void An_absence_brings_letters_once_however_the_clock_is_set(string visits)
    {
        ForgetClock();
        Assert.Equal(visits, string.Join(' ', visits.Split(' ').Select(visit =>
        {
            var hours = int.Parse(visit.Split(':')[0], CultureInfo.InvariantCulture);
            _world.Now = new DateTime(2027, 1, 5, 10, 0, 0).AddHours(hours);
            new MissedYouEvent().OnTimePassed(Record, new(_world.Now, Record.level));
            var letters = Record.FareInLetters.Inbox(Record) ?? [];
            var count = letters.Count;
            letters.Clear();
            TakeBonus();
            _world.Ask<AResponseParam>(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
            return $"{hours}:{count}";
        })));
    }

    static void ForgetClock() =>
        (Record.lastFutureTicks, Record.clockSetBackTicks, Record.lastClockTicks, Record.leapFromTicks, Record.leapToTicks) = (0, 0, 0, 0, 0);

    /// <summary>Each visit: hours since the last one, and a plus if it brings a bonus.
    /// The game is closed between visits, and runs for two hours after an "h".</summary>
    [Theory]
    [InlineData("-48- 24- 24+ -24- 48+")]
    [InlineData("-720- 24- 24- 24-")]
    [InlineData("-48h- 24+")]
    [InlineData("-48h- 21- 1+")]
    [InlineData("168+ -168- 25+ 24+")]
    [InlineData("0+ 40+ -8- 14+ 24+")]    // some hours ahead, past a midnight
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

    /// <summary>The clock is two weeks ahead for one visit. Each visit: hours since the start, and a plus if it brings pocket money.</summary>
    [Fact]
    public void Pocket_money_taken_while_the_clock_was_ahead_replaces_that_of_the_next_week()
    {
        const string Visits = "0+ 336+ 1- 25- 168- 336+";
        ForgetClock();
        Assert.Equal(Visits, Follow(Visits, () => PocketMoney.Give(Record, _world.Now) > 0));
    }

    /// <summary>Returns true if a bonus was paid. The fair offers none while the clock is set back.</summary>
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

    /// <summary>Returns true if a gift waits beside the island's board, and removes it.</summary>
    bool TakeGift()
    {
        if (Record.mergeData.currentEpisodeID == 0) EpisodeRules.RefreshMergeBoard(Record);
        IslandGift.BringForNewDay(Record, _world.Now);
        var waiting = Record.mergeData.mergeElementRewardInventoryData.mergeElementRewardDataList;
        var hasCome = waiting.Count > 0;
        waiting.Clear();
        return hasCome;
    }

    /// <summary>Sets all times in a record to ten years ahead. The `harmless` fields may stay so:
    /// no rule waits for them, or the rule also checks the clock.</summary>
    [Fact]
    public void Nothing_waits_for_years_after_the_clock_was_ahead()
    {
        string[] harmless = ["lastLifeFillTicks", "lastTicketFillTicks", "lastEnergyFillTicks", "lastClockTicks", "firstClockTicks",
            "livesPaidUntilTicks", "ticketsPaidUntilTicks", "energyPaidUntilTicks", "leapFromTicks", "leapToTicks", "playedBackTicks",
            "levelTicks", "missedParadeStartTicks", "lastLobbyUpdateTicks", "otherRuns", "lastObtainedHotTimeTicks", "stepUpDataList",
            "surplusLifeDataList", "surplusTicketDataList", "openedLetters", "feats", "timeBasedDataList", "seasonDataList", "encore", "contests",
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
        Assert.All(ahead, name => Assert.True(harmless.Any(name.StartsWith),
            $"{name} is still ahead. Put this time right in OnClockPutRight, or add it to `harmless`."));
        Assert.False(record.mergeData.mergeBaseElementDataList.Exists(element => element.IsWaiting(now.Ticks)));
    }

    [Fact]
    public void Nothing_waits_for_years_after_a_change_of_the_clock_is_accepted()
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

    /// <summary>Returns all ticks of a record, each with the name of the record's own field that holds them.</summary>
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
}
