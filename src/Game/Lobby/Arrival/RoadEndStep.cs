namespace Fernwick;

/// <summary>Tells players who have won the last level, once, that more levels are coming.
/// A button leads to a content that still has levels.</summary>
public sealed class RoadEndStep : ALobbyStep
{
    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (player.IsOverAllLevel() && Global.Notes!.endToldAtLevel != player.Level) yield return new(AnnouncementKind.Result, () => Tell(player));
    }

    static IEnumerator<Wait> Tell(PlayerView player)
    {
        Global.ChangeNotes(notes => notes.endToldAtLevel = player.Level);
        Action<bool>? onResult = AUILobbyIcon.FindWithLevels(player) is null ? null : static joins =>
        {
            if (joins) PrePlay.ShowPrePlay();
        };
        return Show(PopupID.ComingSoon, new UIComingSoon.Param(onResult));
    }
}
