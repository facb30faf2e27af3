namespace Fernwick;

/// <summary>Introduces an event of the season that has just begun.</summary>
public sealed class SeasonStartStep : ALobbyStep
{
    static ASeasonEvent? News =>
        Global.SeasonManager.Activated.FirstOrDefault(static season => season.IsNew && season.IsInTime(GameTimeManager.Now));

    /// <summary>Stands for all decorations of the year: a player who has met one knows them all.</summary>
    internal const ContentsOpenType Decorating = ContentsOpenType.SeasonEvent1;

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (Global.SeasonManager.HasGreeting || News is not { IsStarted: true } news) yield break;
        var contents = news is SeasonDecoration ? Decorating : news.EventData.contentsType;
        // `IsOpening` doesn't fit here: it counts levels since a content was unlocked, but a season's event begins on a date.
        yield return new(HasMet(contents) ? AnnouncementKind.News : AnnouncementKind.Opening, () => Introduce(news))
            { Icon = UISeasonIcon.Find(news.EventData.contentEventType), Introduces = contents };
    }

    static IEnumerator<Wait> Introduce(ASeasonEvent news)
    {
        yield return Wait.For(Show(news.EventData.mainPopupID, news));
        // Levels that were won before may have finished the event already. Then a picture of the gallery begins.
        yield return Wait.For(Global.SeasonManager.Begin());
    }
}
