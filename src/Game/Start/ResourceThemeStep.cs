namespace Fernwick;

/// <summary>Restarts the game when a season begins, to load its pictures.
/// Then greets the player once, as soon as an event of the season is open.</summary>
public sealed class ResourceThemeStep : ALobbyStep
{
    const string Key = LocalSaveManager.Key.ResourceThemeShowInfo;

    public static bool HasGreeted(ResourceThemeEventData season) =>
        LocalSaveManager.I.GetObject<UserResourceThemeShowInfo>(Key)?.lastShowResourceThemeEventID == season.ID;

    public override IEnumerator<Wait> Prepare()
    {
        if (ThemeResManager.FindThemeOfToday() != ThemeResManager.I.ResourceThemeID)
        {
            Global.I.RestartApplication();
            Global.TemporaryInfoManager.isBack = Visit.Coming != Coming.NewDay;
            yield break;
        }
        Global.SeasonManager.Refresh(GameTimeManager.Now);
        // On the way to the next level there is no greeting: `SeasonStartStep` introduces the task then.
        Global.SeasonManager.HasGreeting = Visit.Coming != Coming.Next && FindGreeting() is { Task.IsNew: true };
        // Players who know the task already need no greeting: note it as shown.
        if (FindGreeting() is { Task.IsNew: false, Season: var known }) NoteGreeted(known);
    }

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (FindGreeting() is { Task.IsNew: true } greeting) yield return new(AnnouncementKind.News, () => Greet(greeting.Season, greeting.Task));
    }

    sealed record Greeting(ResourceThemeEventData Season, ASeasonEvent Task);

    static Greeting? FindGreeting() => ThemeResManager.FindResourceThemeEventData() is { } season && !HasGreeted(season)
        && Global.SeasonManager.Activated.FirstOrDefault(static each => each.IsInTime(GameTimeManager.Now)) is { } task ? new(season, task) : null;

    static void NoteGreeted(ResourceThemeEventData season) => LocalSaveManager.I.SetObject(Key,
        new UserResourceThemeShowInfo { lastShowResourceThemeEventID = season.ID, lastShowTicks = GameTimeManager.UtcNow.Ticks });

    static IEnumerator<Wait> Greet(ResourceThemeEventData season, ASeasonEvent task)
    {
        NoteGreeted(season);
        return Show(PopupID.ResourceThemeShow, new UIResourceThemeShow.Param(season.resourceThemeID, task.EventData.Icon, Describe(task)));
    }

    /// <summary>Returns what the event is about, and its task. Levels won before this greeting may have done the task already.</summary>
    static string Describe(ASeasonEvent task)
    {
        var about = StringDataManager.I.GetString(task.EventData.mainPopupBaseDescStrID);
        if (task is not SeasonDecoration decoration || (decoration.Task ?? decoration.FirstTask)?.GetDescription() is not { } step) return about;
        return decoration.RewardCount > 0 ? $"{about}\n{StringDataManager.I.GetString("mission.done", step)}"
            : StringDataManager.I.GetString("season.greeting", about, step);
    }
}

/// <summary>The season whose greeting the player has seen last.</summary>
public sealed class UserResourceThemeShowInfo
{
    public int lastShowResourceThemeEventID;
    public long lastShowTicks;
}
