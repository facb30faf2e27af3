namespace Fernwick;

/// Shows how far the season has come, and hands over what is left of one that is over.
public sealed class SeasonStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        var events = Global.SeasonManager;
        events.Refresh(GameTimeManager.Now);
        if (IsCrowded || Global.Player?.IsAbusingState() is not false) yield break;
        // One of them is enough for a visit.
        if (events.Activated.FirstOrDefault(static season => season.IsStarted && season.HasNews) is not { } news) yield break;
        yield return Wait.For(Show(news.EventData.mainPopupID, news));
        events.Refresh(GameTimeManager.Now);
    }
}
