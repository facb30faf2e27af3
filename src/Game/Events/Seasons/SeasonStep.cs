namespace Fernwick;

/// <summary>Shows what is new in the season's event, and the rewards that are left of an event that is over.</summary>
public sealed class SeasonStep : ALobbyStep
{
    public override IEnumerator<Wait> Prepare()
    {
        Global.SeasonManager.Refresh(GameTimeManager.Now);
        if (Global.Player?.IsAbusingState() is false) TellOfUnfinished();
        yield break;
    }

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (player.IsAbusingState()) yield break;
        foreach (var season in Global.SeasonManager.Activated)
        {
            if (!season.IsStarted || !season.HasNews || IsUnmet(season)) continue;
            // An event that is over has no icon: only this window leads to its rewards.
            if (season.RewardCount > 0 && !season.IsInTime(GameTimeManager.Now)) yield return new(AnnouncementKind.Result, () => Show(season));
            // `SeasonStartStep` introduces events of a kind that the player doesn't know.
            else if (!season.IsNew || season is SeasonDecoration && HasMet(SeasonStartStep.Decorating))
                yield return new(season.RewardCount > 0 ? AnnouncementKind.Prize : AnnouncementKind.Reminder,
                    () => season is SeasonDecoration { OnlyGrows: true } ? ShowGrowing(season) : Show(season));
            if (season is SeasonDecoration { OnlyGrows: true } grown)
                yield return HandOver(() => Wait.For(grown.ProcessGetReward()), season.EventData.Icon);
        }
    }

    /// <summary>Shows how the decoration grows. The window closes by itself, and the reward follows.</summary>
    IEnumerator<Wait> ShowGrowing(ASeasonEvent news)
    {
        using var box = new SharedBox { Giver = news.EventData.Icon };
        yield return Wait.For(Show(news));
        yield return box.Show();
    }

    IEnumerator<Wait> Show(ASeasonEvent news)
    {
        // On the first look, the window itself tells the next task.
        var isMet = !IsUnmet(news);
        yield return Wait.For(ShowNews(news.EventData.mainPopupID, news));
        // If this event is finished now, another picture may begin.
        yield return Wait.For(Global.SeasonManager.Begin());
        if (isMet && news is SeasonDecoration { Task: { } task } && UISeasonIcon.Find(news.EventData.contentEventType) is { } icon)
            TellBeside(icon, () => icon.Tell(task));
    }

    /// <summary>Opens a bubble at the icon of the running event. It says that an older event lacks some parts,
    /// which the player finds in the gallery.</summary>
    void TellOfUnfinished()
    {
        var events = Global.SeasonManager;
        if (events.FindUnfinished() is not { } unfinished
            || events.Activated.FirstOrDefault(static season => season.IsInTime(GameTimeManager.Now) && !season.IsNew) is not { } current
            || UISeasonIcon.Find(current.EventData.contentEventType) is not { } icon) return;
        TellBeside(icon, () =>
        {
            icon.TellOfUnfinished(unfinished.EventData);
            unfinished.MarkToldUnfinished();
        });
    }

    /// <summary>True for a player's first decoration until they have opened it. Its rewards wait until then.</summary>
    static bool IsUnmet(ASeasonEvent season) => season is SeasonDecoration { IsNew: true } && season.IsInTime(GameTimeManager.Now)
        && !HasMet(SeasonStartStep.Decorating);
}
