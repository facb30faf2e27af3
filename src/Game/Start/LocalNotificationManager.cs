namespace Fernwick;

/// <summary>Shows reminders on the desktop while the player uses another window, as `NotificationScheduleData` lists them.
/// Shows none at night.</summary>
public sealed class LocalNotificationManager : Component
{
    /// <summary>`_pause`: shortest time between two reminders. `_betweenLooks`: time between two looks at the clock.</summary>
    static readonly TimeSpan _pause = TimeSpan.FromMinutes(10), _betweenLooks = TimeSpan.FromMinutes(1);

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
        // Allow another reminder about lives today if the player has come back before this one was shown.
        if (hasFocus && notes.lifeReminderTicks > Now.Ticks) Global.ChangeNotes(static notes => notes.lifeReminderTicks = 0);
        if (hasFocus || Global.Player is not { } player) return;
        _absence = new();
        foreach (var reminder in Plan(player))
        {
            if (reminder.Row.triggerType == NotificationTrigger.LifeRefill)
                Global.ChangeNotes(notes => notes.lifeReminderTicks = reminder.Time.Ticks);
            var title = reminder.TitleID == "" ? GameApp.Title : StringDataManager.I.GetString(reminder.TitleID);
            _ = Remind(reminder.Time - Now, reminder.Row.channel, title, StringDataManager.I.GetString(reminder.TextID), _absence.Token);
        }
    }

    static async Task Remind(TimeSpan wait, string channel, string title, string text, CancellationToken stop)
    {
        if (await WaitFor(wait, TimeProvider.System, stop).ConfigureAwait(false)) DesktopNotification.Show(GameApp.Title, channel, title, text);
    }

    /// <summary>Waits outside the game's own loop, which stands still while the window is minimised. Returns false if the player came back, or if the
    /// computer slept until long after this time: the reminder would come late, perhaps at night.</summary>
    internal static async Task<bool> WaitFor(TimeSpan wait, TimeProvider clock, CancellationToken stop)
    {
        var time = clock.GetUtcNow() + wait;
        while (!stop.IsCancellationRequested && time - clock.GetUtcNow() is var left && left > TimeSpan.Zero)
            await Task.Delay(left < _betweenLooks ? left : _betweenLooks, stop).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        return !stop.IsCancellationRequested && clock.GetUtcNow() - time < _pause;
    }

    // ---- planning the reminders

    /// <summary>`Time`: time in UTC at which the reminder is shown.</summary>
    internal sealed record Reminder(NotificationScheduleData Row, DateTime Time, string TitleID, string TextID)
    {
        public DateTime Local => GameTimeManager.ToLocal(Time);

        /// <summary>True if the reminder only invites the player back, and has nothing else to tell.</summary>
        public bool OnlyCalls => Row.triggerType is NotificationTrigger.AfterInstall or NotificationTrigger.DailyAttend;
    }

    /// <summary>Returns the reminders to come. Only one a day merely invites the player back.
    /// Of two at almost the same time, the one whose row comes first is shown.</summary>
    internal static List<Reminder> Plan(PlayerView player)
    {
        var plan = new List<Reminder>();
        // Plan no reminders in the first session: the player has not decided yet whether to come back.
        if (Global.Notes is not { isOnNotify: true, IsFirstSession: false }) return plan;
        foreach (var row in DataManager.I.GetDatas<NotificationScheduleData>())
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
                // One broken row must not stop the other reminders.
                Log.Error("Notification", $"Reminder {row.ID} can't be planned.", e);
            }
        }
        return plan;
    }

    static bool IsTooMuch(Reminder reminder, Reminder other) =>
        (reminder.Time - other.Time).Duration() < _pause || reminder.OnlyCalls && other.OnlyCalls && reminder.Local.Date == other.Local.Date;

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

    /// <summary>True if a reminder about lives was shown today.</summary>
    static bool WasRemindedOfLives() => Global.Notes is { lifeReminderTicks: > 0 and var ticks } && ticks <= Now.Ticks
        && GameTimeManager.ToLocal(GameTimeManager.At(ticks)).Date == GameTimeManager.Now.Date;

    /// <summary>Returns `end`, and the ends of later runs within `days` days. `cycle`: time from one end to the next; 0 if no run follows.</summary>
    static IEnumerable<DateTime> EndsFrom(DateTime end, TimeSpan cycle, int days)
    {
        yield return end;
        if (cycle <= TimeSpan.Zero) yield break;
        while ((end += cycle) < Now.AddDays(days + 1)) yield return end;
    }

    /// <summary>Chooses the text, another one each day. `i`: index of the reminder among those of its row.</summary>
    static Reminder MakeReminder(NotificationScheduleData row, DateTime time, int i)
    {
        var turn = row.triggerType == NotificationTrigger.AfterInstall ? i : DateOnly.FromDateTime(GameTimeManager.ToLocal(time)).DayNumber;
        turn %= row.messageIDs.Length;
        return new(row, time, row.titleIDs.ElementAtOrDefault(turn) ?? "", row.messageIDs[turn]);
    }

    static IToldInReminders? FindEvent(ContentsOpenType contents) =>
        FairEvents.All.OfType<IToldInReminders>().FirstOrDefault(fairEvent => fairEvent.Contents == contents);

    // ---- times on the player's clock

    static bool IsDayOf(NotificationScheduleData row, DateTime local) =>
        row.paramType == NotificationTriggerParam.None || (int)row.paramType == (int)local.DayOfWeek + 1;

    /// <summary>Returns the time of day at which the player left, this many days later.
    /// If the player left at night, the reminder comes in the morning.</summary>
    static DateTime AtDay(DateTime left, int days) => IsNight(left)
        ? AtMinute(left, days - 1, ConstDataManager.I.Data.localNotiForbiddenHourRedirected * 60)
        : AtMinute(left, days, (int)left.TimeOfDay.TotalMinutes);

    static DateTime AtMinute(DateTime local, int days, int minute) =>
        new(GameTimeManager.ToUtc(local.Date.AddDays(days).AddMinutes(minute).Ticks), DateTimeKind.Utc);

    static bool IsNight(DateTime local) =>
        local.Hour >= ConstDataManager.I.Data.localNotiForbiddenHourStart && local.Hour <= ConstDataManager.I.Data.localNotiForbiddenHourEnd;
}
