namespace Fernwick;

/// After the last level there is, it says once that more are coming, and where others wait meanwhile. Later the button leads there by itself.
public sealed class RoadEndStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (Arrival.HasSaidEnough || Global.Player is not { } player || !player.IsOverAllLevel()
            || Global.Notes!.endToldAtLevel == player.Level) yield break;
        Global.ChangeNotes(notes => notes.endToldAtLevel = player.Level);
        Action<bool>? onResult = AUILobbyIcon.FindWithLevels(player) is null ? null : static joins =>
        {
            if (joins) PrePlay.ShowPrePlay();
        };
        yield return Wait.For(Show(PopupID.ComingSoon, new UIComingSoon.Param(onResult)));
    }
}
