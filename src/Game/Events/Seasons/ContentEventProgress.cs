namespace Fernwick;

/// Of the mission that brings the next part of the season's decoration.
public sealed class ContentEventProgress : ALevelProgress
{
    public override State? Of(PlayerView player) =>
        player.ContentEventInfoList.Find(static contentEvent => Global.ContentsEventManager.lastShownContentEventIDSet.Contains(contentEvent.ID)
            && contentEvent.GetCurrentMissionData() is { isRewarded: false })
            is { } current ? State.Of(current.GetCurrentMissionData()) : null;
}

/// Of the levels that open the next part of the season's picture.
public sealed class SeasonPictureProgress : ALevelProgress
{
    public override State? Of(PlayerView player) =>
        Global.ContentsEventManager is var events && events.Activated.OfType<GeneralContentEventFrameDealLogic>()
            .FirstOrDefault(logic => events.lastShownContentEventIDSet.Contains(logic.ID)) is { FrameToWin: { } frame } logic
            ? new(Math.Min(logic.WinCount, frame.winCount), frame.winCount, Picture.Get("skills/lantern_gold")) : null;
}
