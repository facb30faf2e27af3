namespace Fernwick;

/// A new season: the game begins again in its dress, so that nothing of the old one stays behind, and greets once, when it has something to do
/// for the player.
public sealed class ResourceThemeStep : ALobbyStep
{
    const string Key = LocalSaveManager.Key.RESOURCETHEMESHOWINFO;

    /// The season's task waits for the greeting, so no touch keeps that away.
    public override int Patience => 0;

    public static bool HasGreeted(ResourceThemeEventData season) =>
        LocalSaveManager.I.GetObject<UserResourceThemeShowInfo>(Key)?.lastShowResourceThemeEventID == season.ID;

    public override IEnumerator<Wait> Process()
    {
        if (ThemeResManager.FindThemeOfToday() != ThemeResManager.I.ResourceThemeID)
        {
            Global.I.RestartApplication();
            Global.TemporaryInfoManager.isBack = !Arrival.IsBeforePresent;
            yield break;
        }
        var season = ThemeResManager.FindResourceThemeEventData();
        Global.SeasonManager.Refresh(GameTimeManager.Now);
        var task = Global.SeasonManager.Activated.FirstOrDefault(static each => each.IsInTime(GameTimeManager.Now));
        // Who goes on to the next level meets the task itself, some time.
        Global.SeasonManager.HasGreeting = !Arrival.GoesOn && season is not null && task is { IsNew: true } && !HasGreeted(season);
        if (season is null || task is null || HasGreeted(season)) yield break;
        // A day gives its present first, and then a level. What was won comes before it, too.
        var isKnown = LocalSaveManager.I.GetObject<UserResourceThemeShowInfo>(Key) is not null;
        if (task.IsNew && (Arrival.GoesOn || !isKnown && Arrival.IsMorning || IsCrowded || Arrival.InPassing.Count > 0
            || DailyGreeting.IsForReturn(Arrival) || Global.Player?.CanObtainDailyBonus(GameTimeManager.UtcNow) is not false)) yield break;
        LocalSaveManager.I.SetObject(Key,
            new UserResourceThemeShowInfo { lastShowResourceThemeEventID = season.ID, lastShowTicks = GameTimeManager.UtcNow.Ticks });
        // Whoever has found out already what there is to do needs no greeting any more.
        if (!task.IsNew) yield break;
        yield return Wait.For(Show(PopupID.ResourceThemeShow,
            new UIResourceThemeShow.Param(season.resourceThemeID, task.EventData.Icon, Describe(task))));
    }

    /// What it is about, and what to do for it now. Levels may have done that already, before anybody spoke of it.
    static string Describe(ASeasonEvent task)
    {
        var about = StringDataManager.I.GetString(task.EventData.mainPopupBaseDescStrID);
        if (task is not SeasonDecoration decoration || (decoration.Task ?? decoration.FirstTask)?.GetDescription() is not { } step) return about;
        return decoration.RewardCount > 0 ? $"{about}\n{StringDataManager.I.GetString("mission.done", step)}"
            : StringDataManager.I.GetString("season.greeting", about, step);
    }
}

/// The season whose dress was shown last.
public sealed class UserResourceThemeShowInfo
{
    public int lastShowResourceThemeEventID;
    public long lastShowTicks;
}
