namespace Fernwick;

/// While the player does something else, the desktop tells what waits in the fair, as NotificationScheduleData has it. Nothing at night.
public sealed class LocalNotificationManager : Component
{
    CancellationTokenSource? _absence;

    static DateTime Now => GameTimeManager.UtcNow;

    protected override void OnCreate() => World.App.Focused += OnFocused;

    protected override void OnDestroy()
    {
        World.App.Focused -= OnFocused;
        _absence?.Cancel();
    }

    void OnFocused(bool hasFocus)
    {
        _absence?.Cancel();
        if (hasFocus || Global.Notes is not { isOnNotify: true } || Global.Player is not { } player) return;
        _absence = new();
        foreach (var (time, textID) in Plan(player)) _ = Remind(time - Now, StringDataManager.I.GetString(textID), _absence.Token);
    }

    /// A minimised game stands still, so this waits without it.
    static async Task Remind(TimeSpan wait, string text, CancellationToken stop)
    {
        await Task.Delay(wait, stop).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        if (!stop.IsCancellationRequested) DesktopNotification.Show(GameApp.Title, text);
    }

    /// What will be there later and is not there yet, with its time in UTC. Of what only calls the player back, one a day is enough.
    internal static List<(DateTime Time, string TextID)> Plan(PlayerView player)
    {
        var daysWithCall = new HashSet<DateTime>();
        return [.. DataManager.I.GetDatas<NotificationScheduleData>(DataManager.Key.NotificationScheduleData)
            .Where(row => row.contentsType == ContentsOpenType.None || player.IsOpenContents(row.contentsType))
            .SelectMany(row => TimesOf(row, player).Select((time, i) => (Row: row, Time: time, TextID: TextOf(row, time, i))))
            .Where(reminder => reminder.Time > Now && GameTimeManager.ToLocal(reminder.Time) is var local && !IsNight(local)
                && (reminder.Row.triggerType is not (NotificationTrigger.AfterInstall or NotificationTrigger.DailyAttend) || daysWithCall.Add(local.Date)))
            .Select(static reminder => (reminder.Time, reminder.TextID))];
    }

    static IEnumerable<DateTime> TimesOf(NotificationScheduleData row, PlayerView player) => row.triggerType switch
    {
        NotificationTrigger.LifeRefill when LevelFare.Life.MissingNow(player) > 0
            && !player.IsActivatedTimeBasedItem(TimeBasedItemType.Heart, Now.Ticks) => [Now.AddTicks(LevelFare.Life.TimeToFull(player))],
        NotificationTrigger.EnergyRefill when Refillable.Energy.MissingNow(player) > 0 => [Now.AddTicks(Refillable.Energy.TimeToFull(player))],
        NotificationTrigger.DailyAttend => row.paramValue1.Select(static days => AtDay(GameTimeManager.Now, days)),
        NotificationTrigger.AfterInstall when Global.Notes?.GetInstalledTime(out var installed) is true =>
            row.paramValue1.Select(day => AtMinute(GameTimeManager.ToLocal(installed), day - 1, row.paramValue2[0])),
        NotificationTrigger.ContentsFixedTime => Enumerable.Range(0, row.paramValue2[0] + 1)
            .Select(days => AtMinute(GameTimeManager.Now, days, row.paramValue1[0]))
            .Where(time => IsDayOf(row, GameTimeManager.ToLocal(time)) && FindEvent(row.contentsType)?.HasOffer(player, time) is not false),
        NotificationTrigger.ContentsRelativeTime when FindEvent(row.contentsType)?.FindDeadline(player) is { } end =>
            [end.AddMinutes(row.paramValue1[0])],
        _ => [],
    };

    /// A day has one text, and the next day another.
    static string TextOf(NotificationScheduleData row, DateTime time, int i)
    {
        var turn = row.triggerType == NotificationTrigger.AfterInstall ? i : DateOnly.FromDateTime(GameTimeManager.ToLocal(time)).DayNumber;
        return row.messageIDs[turn % row.messageIDs.Length];
    }

    static IToldInReminders? FindEvent(ContentsOpenType contents) =>
        FairEvents.All.OfType<IToldInReminders>().FirstOrDefault(fairEvent => fairEvent.Contents == contents);

    // ---- times of the player's clock

    static bool IsDayOf(NotificationScheduleData row, DateTime local) =>
        row.paramType == NotificationTriggerParam.None || (int)row.paramType == (int)local.DayOfWeek + 1;

    /// Who has left at night is reminded in the morning.
    static DateTime AtDay(DateTime left, int days) => IsNight(left)
        ? AtMinute(left, days - 1, ConstDataManager.I.Data.localNotiForbiddenHourRedirected * 60)
        : AtMinute(left, days, (int)left.TimeOfDay.TotalMinutes);

    static DateTime AtMinute(DateTime local, int days, int minute) =>
        new(GameTimeManager.ToUtc(local.Date.AddDays(days).AddMinutes(minute).Ticks), DateTimeKind.Utc);

    static bool IsNight(DateTime local) =>
        local.Hour >= ConstDataManager.I.Data.localNotiForbiddenHourStart && local.Hour <= ConstDataManager.I.Data.localNotiForbiddenHourEnd;
}
