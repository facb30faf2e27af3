namespace Fernwick;

/// The way to the season's decoration, or to its picture.
public sealed class UIGeneralContentEventLobbyIcon : AUILobbyIcon
{
    readonly ContentEventType _contentEventType = ContentEventType.Decoration;
    AContentEventLogic? _logic;

    protected override bool IsOpen(PlayerView player)
    {
        _logic = Global.ContentsEventManager.Activated.FirstOrDefault(logic => logic.EventData.contentEventType == _contentEventType
            && logic.IsStarted && logic.IsInTime(GameTimeManager.Now));
        return _logic is not null && !player.IsAbusingState();
    }

    protected override long GetEndTicks(PlayerView player) => _logic!.EventData.GetEndTicksInUtc();
    protected override int GetAlertCount(PlayerView player) => _logic!.AlertCount;

    protected override float GetProgress(PlayerView player)
    {
        if (_logic is GeneralContentEventFrameDealLogic picture)
            return picture.FrameToWin is { } frame ? Math.Min(1, picture.WinCount / (float)frame.winCount) : -1;
        return _logic!.Info!.GetCurrentMissionData() is { } mission && DataManager.I.GetMissionData(mission.ID) is { } row
            ? Math.Min(1, mission.progress / (float)row.missionGoalCount) : -1;
    }

    public override void OnBtn()
    {
        if (_logic is { IsStarted: true } logic) PopupManager.I.Push(logic.EventData.mainPopupID, logic);
    }
}
