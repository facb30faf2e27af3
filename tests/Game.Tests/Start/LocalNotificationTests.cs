using System.Globalization;
using Fernwick;

namespace Game.Tests;

public sealed class LocalNotificationTests : IDisposable
{
    static readonly TimeZoneInfo _berlin = TimeZoneInfo.FindSystemTimeZoneById("Europe/Berlin");

    readonly RuleWorld _world = new RuleWorld().WithPlayer(null);

    public LocalNotificationTests() => Global.Notes!.sessionCount = 2;
    public void Dispose() => _world.Dispose();

    PlayerRecord WithAllOpenSince(DateTime day, PlayerRecord record)
    {
        var now = _world.Now;
        _world.Now = day;
        record.UpdateOpenContents(record.level);
        _world.Now = now;
        return record;
    }

    /// <summary>The player has taken today's bonus, and leaves with these `lives` and this `energy`.</summary>
    [Theory]
    [InlineData("05 14:00", 3, 58,
        "05 14:30 lives, 05 14:48 energy, 06 10:00 gift, 07 18:00 race, 09 16:00 wish, 08 14:00 absence, 11 14:00 absence_2")]
    [InlineData("05 14:00", 5, 60, "06 10:00 gift, 07 18:00 race, 09 16:00 wish, 08 14:00 absence, 11 14:00 absence_2")]
    [InlineData("05 23:30", 3, 58, "06 10:00 gift, 07 18:00 race, 09 16:00 wish, 08 23:30 absence, 11 23:30 absence_2")]    // no lives at night
    [InlineData("05 08:30", 4, 60, "05 09:00 lives, 06 10:00 gift, 07 18:00 race, 09 16:00 wish, 07 10:00 absence_2, 10 10:00 absence")]
    // The merge board has opened today.
    [InlineData("05 14:00", 3, 58,
        "05 14:30 lives, 06 10:00 gift, 07 18:00 race, 09 16:00 wish, 08 14:00 absence, 11 14:00 absence_2", 0)]
    public void Reminders_tell_what_comes_while_the_player_is_away(string left, int lives, int energy, string expected, int openSince = 1)
    {
        _world.Zone = _berlin;
        _world.Now = TimeZoneInfo.ConvertTimeToUtc(DateTime.Parse($"2027-01-{left}", CultureInfo.InvariantCulture), _berlin);
        var now = _world.Now.Ticks;
        var player = new PlayerView();
        player.SetInfo(WithAllOpenSince(_world.Now.AddDays(-openSince), new()
        {
            levelGroupID = LevelGroup.ReleaseMain, useReleaseLevel = true, level = 60,
            lastLifeFillTicks = now, lastEnergyFillTicks = now, lastObtainedDailyBonusTicks = now,
            rewardedUserAssetData = new() { life = lives, energy = energy },
        }));
        var plan = LocalNotificationManager.Plan(player);
        Assert.Equal(expected,
            string.Join(", ", plan.Select(static each => $"{GameTimeManager.ToLocal(each.Time):dd HH:mm} {each.TextID.Split('.')[1]}")));
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(2, false)]    // the last island, where all buildings stand
    public void No_reminder_is_about_energy_that_no_island_needs(int island, bool isCalled)
    {
        _world.With(new VersionData { ID = GameBuild.ApplicationVersion, maxEpisodeID = 2 });
        _world.Now = new(2027, 1, 5, 14, 0, 0, DateTimeKind.Utc);
        var player = new PlayerView();
        player.SetInfo(WithAllOpenSince(_world.Now.AddDays(-1), new()
        {
            level = 60, lastEnergyFillTicks = _world.Now.Ticks,
            mergeData = new() { currentEpisodeID = island }, rewardedUserAssetData = new() { energy = 58 },
        }));
        Assert.Equal(isCalled, LocalNotificationManager.Plan(player).Exists(static each => each.TextID == "notification.energy"));
    }

    /// <summary>The time is Tuesday the 5th at 14:00, and the game was installed on Monday.</summary>
    [Theory]
    [InlineData(NotificationTrigger.ContentsFixedTime, NotificationTriggerParam.ContentsFixedTime_Thursday, new[] { 1080 }, new[] { 9 },
        "07 18:00 b, 14 18:00 a")]
    [InlineData(NotificationTrigger.ContentsFixedTime, NotificationTriggerParam.None, new[] { 600 }, new[] { 2 }, "06 10:00 a, 07 10:00 b")]
    [InlineData(NotificationTrigger.AfterInstall, NotificationTriggerParam.None, new[] { 1, 3 }, new[] { 1080 }, "06 18:00 b")]
    public void A_row_of_the_table_sets_days_and_texts_of_reminders(NotificationTrigger trigger, NotificationTriggerParam weekday, int[] first,
        int[] second, string expected)
    {
        _world.With(new NotificationScheduleData
        {
            ID = 1, release = true, triggerType = trigger, paramType = weekday, paramValue1 = first, paramValue2 = second, messageIDs = ["a", "b"],
        });
        _world.Now = new(2027, 1, 5, 14, 0, 0, DateTimeKind.Utc);
        Global.Notes!.SetInstalledTime(_world.Now.AddDays(-1));
        Assert.Equal(expected, string.Join(", ", LocalNotificationManager.Plan(new()).Select(static each => $"{each.Time:dd HH:mm} {each.TextID}")));
    }

    /// <summary>The game was installed on Tuesday the 5th, and closed at half past seven in the evening.</summary>
    [Fact]
    public void Only_one_reminder_a_day_just_invites_the_player_back()
    {
        _world.Now = new(2027, 1, 5, 19, 30, 0, DateTimeKind.Utc);
        Global.Notes!.SetInstalledTime(_world.Now);
        var player = new PlayerView();
        player.SetInfo(new() { level = 1, lastLifeFillTicks = _world.Now.Ticks, rewardedUserAssetData = new() { life = 5 } });
        Assert.Equal("06 18:00 second_day, 08 18:00 fourth_day, 11 19:30 absence_2", string.Join(", ",
            LocalNotificationManager.Plan(player).Select(static each => $"{each.Time:dd HH:mm} {each.TextID.Split('.')[1]}")));
    }

    [Theory]
    [InlineData(true, 2, true)]
    [InlineData(false, 2, false)]
    [InlineData(true, 1, false)]
    public void Reminders_come_from_the_second_session_on_unless_they_are_switched_off(bool isOn, int session, bool isCalled)
    {
        (Global.Notes!.isOnNotify, Global.Notes.sessionCount) = (isOn, session);
        Assert.Equal(isCalled, LocalNotificationManager.Plan(new()).Count > 0);
    }

    /// <summary>The time is Tuesday at 14:00, and a life takes half an hour.</summary>
    [Theory]
    [InlineData(0, "", "14:30")]
    [InlineData(3, "", "")]                 // three hours of unlimited lives, which only run in levels
    [InlineData(0, "05 12:00", "")]         // today's reminder has already come
    [InlineData(0, "04 12:00", "14:30")]
    public void At_most_one_reminder_a_day_is_about_lives(int hoursWithoutLimit, string last, string expected)
    {
        _world.Now = new(2027, 1, 5, 14, 0, 0, DateTimeKind.Utc);
        if (last != "") Global.Notes!.lifeReminderTicks = DateTime.Parse($"2027-01-{last}", CultureInfo.InvariantCulture).Ticks;
        var record = new PlayerRecord { level = 1, lastLifeFillTicks = _world.Now.Ticks, rewardedUserAssetData = new() { life = 3 } };
        if (hoursWithoutLimit > 0) record.AddTimeBasedItem(TimeBasedItemType.Heart, hoursWithoutLimit * 3600);
        var player = new PlayerView();
        player.SetInfo(record);
        var lives = LocalNotificationManager.Plan(player).Where(static each => each.TextID == "notification.lives");
        Assert.Equal(expected, string.Join(", ", lives.Select(static each => $"{each.Time:HH:mm}")));
    }

    /// <summary>The second day is a Thursday, when the races begin at the same minute.</summary>
    [Fact]
    public void Two_reminders_never_come_at_the_same_time()
    {
        _world.With(
            new NotificationScheduleData { ID = 1, release = true, triggerType = NotificationTrigger.ContentsFixedTime,
                paramType = NotificationTriggerParam.ContentsFixedTime_Thursday, paramValue1 = [1080], paramValue2 = [6], messageIDs = ["race"] },
            new NotificationScheduleData { ID = 2, release = true, triggerType = NotificationTrigger.AfterInstall, paramValue1 = [2, 3],
                paramValue2 = [1080], messageIDs = ["second", "third"] },
            new NotificationScheduleData { ID = 3, triggerType = NotificationTrigger.DailyAttend, paramValue1 = [5], messageIDs = ["later"] });
        _world.Now = new(2027, 1, 6, 14, 0, 0, DateTimeKind.Utc);
        Global.Notes!.SetInstalledTime(_world.Now);
        Assert.Equal(["07 race", "08 third"], LocalNotificationManager.Plan(new()).Select(static each => $"{each.Time:dd} {each.TextID}"));
    }

    /// <summary>The computer sleeps until `minutesLate` minutes after the time of the reminder.</summary>
    [Theory]
    [InlineData(0, true)]
    [InlineData(480, false)]
    public void A_reminder_whose_time_was_slept_through_is_left_out(int minutesLate, bool isShown)
    {
        var clock = new MovedClock(_world.Now);
        bool? answer = null;
        _ = LocalNotificationManager.WaitFor(TimeSpan.FromMilliseconds(20), clock, default).ContinueWith(ended => answer = ended.Result);
        clock.Now = clock.Now.AddMilliseconds(20).AddMinutes(minutesLate);
        Patience.Until(() => answer is not null);
        Assert.Equal(isShown, answer);
    }

    /// <summary>The arena closes on Monday at noon, and each of the next ones two days later.</summary>
    [Theory]
    [InlineData(10, 0.0, 2.0, 4.0, 6.0)]
    [InlineData(2, 2.0, 4.0, 6.0)]     // it is too late for the first reminder
    public void Players_in_the_arena_are_reminded_before_it_closes(int hoursLeft, params double[] days)
    {
        _world.Zone = _berlin;
        var end = TimeZoneInfo.ConvertTimeToUtc(new(2027, 1, 11, 12, 0, 0), _berlin);
        _world.Now = end.AddHours(-hoursLeft);
        var player = new PlayerView();
        var record = new PlayerRecord
        {
            level = 200, lastLifeFillTicks = end.Ticks, lastEnergyFillTicks = end.Ticks,
            allStarArenaPlayData = new() { currRound = 1, endTicks = end.Ticks },
        };
        record.contests.nickName = "Clover";
        var arena = record.contests.allStarData;
        (arena.sequence, arena.arenaStartTicks, arena.arenaEndTicks) = (AllStarArenaSequence.IsPlaying, end.AddDays(-2).Ticks, end.Ticks);
        player.SetInfo(WithAllOpenSince(end.AddDays(-7), record));
        var told = LocalNotificationManager.Plan(player).Where(static each => each.TextID == "notification.arena");
        Assert.Equal(days.Select(day => end.AddDays(day).AddHours(-3)), told.Select(static each => each.Time));
    }
}
