namespace Fernwick;

/// Of the mission that brings the next part of the season's decoration.
public sealed class ContentEventProgress : ALevelProgress
{
    public override State? Of(PlayerView player) =>
        player.ContentEventInfoList.Find(static contentEvent => Global.ContentsEventManager.lastShownContentEventIDSet.Contains(contentEvent.ID)
            && contentEvent.GetCurrentMissionInfo() is { isRewarded: false })
            is { } current ? State.Of(current.GetCurrentMissionInfo()) : null;
}
