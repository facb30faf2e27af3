namespace Fernwick;

/// Begins what the calendar says, and introduces it. All have begun before anything speaks that leads to a level: that counts already.
public sealed class SeasonStartStep : ALobbyStep
{
    static ASeasonEvent? News =>
        Global.SeasonManager.Activated.FirstOrDefault(static season => season.IsNew && season.IsInTime(GameTimeManager.Now));

    /// Each kind has a level of its own.
    public override ContentsOpenType Opens => News?.EventData.contentsType ?? ContentsOpenType.None;

    public override bool IsOpen => News is not null;

    public override IEnumerator<Wait> Process()
    {
        var events = Global.SeasonManager;
        yield return Wait.For(events.Begin());
        if (MayInvite && !events.HasGreeting && News is { IsStarted: true } news)
            yield return Wait.For(ShowNew(UISeasonIcon.Find(news.EventData.contentEventType), news.EventData.mainPopupID, news));
    }
}
