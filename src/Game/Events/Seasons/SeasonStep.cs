namespace Fernwick;

/// Begins what the calendar says, shows how far the season has come, and hands over what is left of one that is over.
public sealed class SeasonStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        var events = Global.SeasonManager;
        events.Refresh(GameTimeManager.Now);
        if (Global.Player is not { } player || player.IsAbusingState()) yield break;
        var hasShown = false;
        foreach (var season in events.Activated.ToArray())
        {
            var isNew = !season.IsStarted;
            if (isNew) yield return season.ProcessStartContent();
            // One of them is enough for a visit.
            if (hasShown || IsCrowded || !season.IsStarted || !isNew && !season.HasNews) continue;
            hasShown = true;
            yield return Wait.For(Show(season.EventData.mainPopupID, season));
        }
        events.Refresh(GameTimeManager.Now);
    }
}
