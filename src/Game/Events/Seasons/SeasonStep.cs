namespace Fernwick;

/// Shows how far the season has come, and hands over what is left of one that is over.
public sealed class SeasonStep : ALobbyStep
{
    public override bool HasPrize => Global.SeasonManager.Activated.Any(static season => season.IsStarted && season.HasNews);

    /// A part of a picture is unwrapped by the player. A decoration that grows hands over what that brings.
    public override bool FollowsBox => Global.SeasonManager.Activated
        .All(static season => season is SeasonPicture || !season.IsStarted || !season.HasNews);

    public override IEnumerator<Wait> Process()
    {
        var events = Global.SeasonManager;
        events.Refresh(GameTimeManager.Now);
        if (Global.Player?.IsAbusingState() is not false) yield break;
        TellOfUnfinished();
        // One of them is enough for a visit. What is left of one that is over has no sign any more, and so waits for nothing.
        var news = events.Activated.Where(season => season.IsStarted && season.HasNews && !IntroducesItself(season) && !StaysOnSign(season))
            .OrderByDescending(IsOwed).FirstOrDefault(season => !IsCrowded || IsOwed(season) || MaySettle && OnlyGrows(season));
        if (news is null) yield break;
        if (Arrival.GoesOn && news is SeasonDecoration grown && OnlyGrows(news))
            HandOver(() => Wait.For(grown.ProcessGetReward()), news.EventData.Icon);
        else if (OnlyGrows(news)) HandOver(() => MaySettle ? Wait.For(Show(news)) : Wait.NextFrame, news.EventData.Icon);
        else yield return Wait.For(Show(news));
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

    /// At this arrival, by SeasonStartStep, or after the first level of the day.
    bool IntroducesItself(ASeasonEvent season) => (MayInvite || Arrival.IsMorning) && season.IsNew && season.IsInTime(GameTimeManager.Now);

    /// What a player's first decoration brings is never handed over in passing: it waits until they look at it.
    static bool IsUnmet(ASeasonEvent season) => season is SeasonDecoration { IsNew: true } && season.IsInTime(GameTimeManager.Now)
        && !Global.Notes!.toldContents.Contains(SeasonStartStep.Decorating);

    /// The next part of a picture is unwrapped by those who come to stay.
    bool StaysOnSign(ASeasonEvent season) => Arrival.GoesOn && season is SeasonPicture && !IsOwed(season);

    static bool OnlyGrows(ASeasonEvent season) => season is SeasonDecoration { OnlyGrows: true } && !IsUnmet(season);

    static bool IsOwed(ASeasonEvent season) => season.RewardCount > 0 && !season.IsInTime(GameTimeManager.Now);
}
