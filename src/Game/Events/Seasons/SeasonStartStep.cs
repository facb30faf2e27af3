namespace Fernwick;

/// Introduces what the calendar has begun.
public sealed class SeasonStartStep : ALobbyStep
{
    static ASeasonEvent? News =>
        Global.SeasonManager.Activated.FirstOrDefault(static season => season.IsNew && season.IsInTime(GameTimeManager.Now));

    /// Of the year's decorations, whichever comes first.
    internal const ContentsOpenType Decorating = ContentsOpenType.SeasonEvent1;

    /// Each kind has a level of its own.
    public override ContentsOpenType Opens => News switch
    {
        null => ContentsOpenType.None, SeasonDecoration => Decorating, var picture => picture.EventData.contentsType,
    };

    public override bool IsOpen => News is not null;

    public override IEnumerator<Wait> Process()
    {
        if (MayInvite && !Global.SeasonManager.HasGreeting && News is { IsStarted: true } news)
            yield return Wait.For(ShowNew(UISeasonIcon.Find(news.EventData.contentEventType), news.EventData.mainPopupID, news));
    }
}
