namespace Fernwick;

/// While the player does something else, the desktop tells what waits in the fair: each thing once, and nothing at night.
public sealed class LocalNotificationManager : Component
{
    /// So long before it closes there is time for some rounds.
    const int ArenaHours = 3;

    CancellationTokenSource? _absence;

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
        foreach (var (time, textID) in Plan(player)) _ = Remind(time - GameTimeManager.UtcNow, StringDataManager.I.GetString(textID), _absence.Token);
    }

    /// A minimised game stands still, so this waits without it.
    static async Task Remind(TimeSpan wait, string text, CancellationToken stop)
    {
        await Task.Delay(wait, stop).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        if (!stop.IsCancellationRequested) DesktopNotification.Show(GameApp.Title, text);
    }

    /// What will be there later and is not there yet, with its time in UTC.
    internal static List<(DateTime Time, string TextID)> Plan(PlayerView player)
    {
        var now = GameTimeManager.UtcNow;
        var plan = new List<(DateTime Time, string TextID)>();

        if (LevelFare.Life.MissingNow(player) > 0 && !player.IsActivatedTimeBasedItem(TimeBasedItemType.Heart, now.Ticks))
            plan.Add((now.AddTicks(LevelFare.Life.TimeToFull(player)), "notification.lives"));

        if (Refillable.Energy.MissingNow(player) > 0 && player.IsOpenContents(ContentsOpenType.Merge))
            plan.Add((now.AddTicks(Refillable.Energy.TimeToFull(player)), "notification.energy"));

        if (AllStarArenaStandings.GetAllStarArenaStage(player) == AllStarArenaStage.Running && player.AllStarArenaPlayInfo?.IsFinished() is false)
            plan.Add((GameTimeManager.At(AllStarArenaStandings.GetAllStarArenaEndGameTicks(player)).AddHours(-ArenaHours), "notification.arena"));

        plan.RemoveAll(reminder => reminder.Time <= now || IsNight(GameTimeManager.ToLocal(reminder.Time)));

        var morning = GameTimeManager.Now.Date.AddHours(ConstDataManager.I.Data.localNotiForbiddenHourRedirected);
        foreach (var local in new[] { morning, morning.AddDays(1) })
        {
            var time = new DateTime(GameTimeManager.ToUtc(local.Ticks), DateTimeKind.Utc);
            if (time <= now || !player.CanObtainDailyBonus(time)) continue;
            plan.Add((time, "notification.gift"));
            break;
        }
        return plan;
    }

    static bool IsNight(DateTime local) =>
        local.Hour >= ConstDataManager.I.Data.localNotiForbiddenHourStart && local.Hour <= ConstDataManager.I.Data.localNotiForbiddenHourEnd;
}
