namespace Fernwick;

/// Begins what the calendar says, shows how far the season has come, and hands over what is left of one that is over.
public sealed class ContentEventStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        var events = Global.ContentsEventManager;
        events.Refresh(GameTimeManager.Now);
        if (Global.Player is not { } player || player.IsAbusingState()) yield break;
        var hasShown = false;
        foreach (var logic in events.Activated.ToArray())
        {
            var isNew = !logic.IsStarted;
            if (isNew) yield return logic.ProcessStartContent();
            // One of them is enough for a visit.
            if (hasShown || IsCrowded || !logic.IsStarted || !isNew && !logic.HasNews) continue;
            hasShown = true;
            yield return Wait.For(Show(logic.EventData.mainPopupID, logic));
        }
        events.Refresh(GameTimeManager.Now);
    }
}
