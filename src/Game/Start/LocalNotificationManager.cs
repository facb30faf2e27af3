namespace Fernwick;

/// While the player does something else, the desktop tells what waits in the fair, as NotificationScheduleData has it. Nothing at night.
public sealed class LocalNotificationManager : Component
{
    /// Between two reminders.
    static readonly TimeSpan pause = TimeSpan.FromMinutes(10);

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
        if (Global.Notes is not { } notes) return;
        // The player is back before it came.
        if (hasFocus && notes.lifeReminderTicks > Now.Ticks) Global.ChangeNotes(static notes => notes.lifeReminderTicks = 0);
        // Who has come for the first time has not chosen yet whether to come back.
        if (hasFocus || !notes.isOnNotify || notes.IsFirstSession || Global.Player is not { } player) return;
        _absence = new();
        foreach (var reminder in Plan(player))
        {
            if (reminder.Row.triggerType == NotificationTrigger.LifeRefill)
                Global.ChangeNotes(notes => notes.lifeReminderTicks = reminder.Time.Ticks);
            var title = reminder.TitleID == "" ? GameApp.Title : StringDataManager.I.GetString(reminder.TitleID);
            _ = Remind(reminder.Time - Now, reminder.Row.channel, title, StringDataManager.I.GetString(reminder.TextID), _absence.Token);
        }
    }

    /// A minimised game stands still, so this waits without it.
    static async Task Remind(TimeSpan wait, string channel, string title, string text, CancellationToken stop)
    {
        await Task.Delay(wait, stop).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        if (!stop.IsCancellationRequested) DesktopNotification.Show(GameApp.Title, channel, title, text);
    }

    // ---- what will be there later and is not there yet

    /// The time is in UTC.
    internal sealed record Reminder(NotificationScheduleData Row, DateTime Time, string TitleID, string TextID)
    {
        public DateTime Local => GameTimeManager.ToLocal(Time);

        /// It has nothing else to tell.
        public bool OnlyCalls => Row.triggerType is NotificationTrigger.AfterInstall or NotificationTrigger.DailyAttend;
    }

    /// Of what only calls the player back, one a day is enough. What would come together with something else is left out: the first row counts.
    internal static List<Reminder> Plan(PlayerView player)
    {
        var plan = new List<Reminder>();
        foreach (var row in DataManager.I.GetDatas<NotificationScheduleData>(DataManager.Key.NotificationScheduleData))
        {
            if (!row.release || row.contentsType != ContentsOpenType.None && !player.IsOpenContents(row.contentsType)) continue;
            try
            {
                foreach (var reminder in TimesOf(row, player).Select((time, i) => MakeReminder(row, time, i)))
                {
                    if (reminder.Time <= Now || IsNight(reminder.Local) || plan.Exists(other => IsTooMuch(reminder, other))) continue;
                    if (row.contentsType == ContentsOpenType.None || player.CanShowNotification(row.contentsType, reminder.Time)) plan.Add(reminder);
                }
            }
            catch (Exception e)
            {
                // What one of them can't say, the others do.
                Log.Error("Notification", $"Reminder {row.ID} can't be planned.", e);
            }
        }
        return plan;
    }

    static bool IsTooMuch(Reminder reminder, Reminder other) =>
        (reminder.Time - other.Time).Duration() < pause || reminder.OnlyCalls && other.OnlyCalls && reminder.Local.Date == other.Local.Date;

    static IEnumerable<DateTime> TimesOf(NotificationScheduleData row, PlayerView player) => row.triggerType switch
    {
        NotificationTrigger.LifeRefill when LevelFare.Life.HasRoom(player) && !WasRemindedOfLives() =>
            [Now.AddTicks(LevelFare.Life.TimeToNext(player)).AddMinutes(ConstDataManager.I.Data.localNotiLifeDelayInMinute)],
        NotificationTrigger.EnergyRefill when player.Record.HasIslandToBuild && Refillable.Energy.MissingNow(player) > 0 =>
            [Now.AddTicks(Refillable.Energy.TimeToFull(player))],
        NotificationTrigger.DailyAttend => row.paramValue1.Select(static days => AtDay(GameTimeManager.Now, days)),
        NotificationTrigger.AfterInstall when Global.Notes?.GetInstalledTime(out var installed) is true =>
            row.paramValue1.Select(day => AtMinute(GameTimeManager.ToLocal(installed), day - 1, row.paramValue2[0])),
        NotificationTrigger.ContentsFixedTime => Enumerable.Range(0, row.paramValue2[0] + 1)
            .Select(days => AtMinute(GameTimeManager.Now, days, row.paramValue1[0]))
            .Where(time => IsDayOf(row, GameTimeManager.ToLocal(time)) && FindEvent(row.contentsType)?.HasOffer(player, time) is not false),
        NotificationTrigger.ContentsRelativeTime when FindEvent(row.contentsType) is { } content && content.FindEnd(player) is { } end =>
            EndsFrom(end, content.Cycle, row.paramValue2[0]).Select(time => time.AddMinutes(row.paramValue1[0]))
                .Where(time => content.HasOffer(player, time)),
        _ => [],
    };

    /// Today, and the player has been here since.
    static bool WasRemindedOfLives() => Global.Notes is { lifeReminderTicks: > 0 and var ticks } && ticks <= Now.Ticks
        && GameTimeManager.ToLocal(GameTimeManager.At(ticks)).Date == GameTimeManager.Now.Date;

    /// Of what runs now, and of what follows within so many days.
    static IEnumerable<DateTime> EndsFrom(DateTime end, TimeSpan cycle, int days)
    {
        yield return end;
        if (cycle <= TimeSpan.Zero) yield break;
        while ((end += cycle) < Now.AddDays(days + 1)) yield return end;
    }

    /// A day has one text, and the next day another.
    static Reminder MakeReminder(NotificationScheduleData row, DateTime time, int i)
    {
        var turn = row.triggerType == NotificationTrigger.AfterInstall ? i : DateOnly.FromDateTime(GameTimeManager.ToLocal(time)).DayNumber;
        turn %= row.messageIDs.Length;
        return new(row, time, row.titleIDs.ElementAtOrDefault(turn) ?? "", row.messageIDs[turn]);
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
