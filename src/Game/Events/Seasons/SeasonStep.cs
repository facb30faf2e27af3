namespace Fernwick;

/// Shows how far the season has come, and hands over what is left of one that is over.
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
            // It has no icon any more.
            if (season.RewardCount > 0 && !season.IsInTime(GameTimeManager.Now)) yield return new(AnnouncementKind.Service, () => Show(season));
            // A new one is introduced by `SeasonStartStep`, if the player doesn't know what it is.
            else if (!season.IsNew || season is SeasonDecoration && HasMet(SeasonStartStep.Decorating))
                yield return new(season.RewardCount > 0 ? AnnouncementKind.Prize : AnnouncementKind.Reminder,
                    () => season is SeasonDecoration { OnlyGrows: true } ? ShowGrowing(season) : Show(season));
            if (season is SeasonDecoration { OnlyGrows: true } grown)
                yield return HandOver(() => Wait.For(grown.ProcessGetReward()), season.EventData.Icon);
        }
    }

    /// The window closes by itself once the decoration has grown. What that brings comes after it.
    IEnumerator<Wait> ShowGrowing(ASeasonEvent news)
    {
        using var box = new SharedBox { Giver = news.EventData.Icon };
        yield return Wait.For(Show(news));
        yield return box.Show();
    }

    IEnumerator<Wait> Show(ASeasonEvent news)
    {
        // Its first look stays open until the player has read what comes next.
        var isMet = !IsUnmet(news);
        yield return Wait.For(ShowNews(news.EventData.mainPopupID, news));
        // Who is done with it now goes on with another picture.
        yield return Wait.For(Global.SeasonManager.Begin());
        if (isMet && news is SeasonDecoration { Task: { } task } && UISeasonIcon.Find(news.EventData.contentEventType) is { } sign)
            TellBeside(sign, () => sign.Tell(task));
    }

    /// The sign of what is on now leads to the gallery, too.
    void TellOfUnfinished()
    {
        var events = Global.SeasonManager;
        if (events.FindUnfinished() is not { } unfinished
            || events.Activated.FirstOrDefault(static season => season.IsInTime(GameTimeManager.Now) && !season.IsNew) is not { } current
            || UISeasonIcon.Find(current.EventData.contentEventType) is not { } sign) return;
        TellBeside(sign, () =>
        {
            sign.TellOfUnfinished(unfinished.EventData);
            unfinished.MarkToldUnfinished();
        });
    }

    /// What a player's first decoration brings waits until they have looked at it.
    static bool IsUnmet(ASeasonEvent season) => season is SeasonDecoration { IsNew: true } && season.IsInTime(GameTimeManager.Now)
        && !HasMet(SeasonStartStep.Decorating);
}
