namespace Fernwick;

/// Shows what counts for the player's mission, and what players that look ahead must know of the level.
public abstract partial class AInGameLogic
{
    /// One show for a group, not one for each of its pieces.
    public bool CanShowBasicMissionEffectOnElementDieOnPlay { get; set; } = true;

    /// Element, how many, and where.
    public Action<int, int, Vector2>? OnShowBasicMissionEffectOnPlay { get; set; }

    /// A test plays the screens.
    public bool IsAutoUI { get; set; }

    /// Something here can jump up.
    public bool LevelHasJumpUpForAuto { get; private set; }

    void ResetBasicMission()
    {
        _igm.MissionManager.ResetMissionCallback();
        CanShowBasicMissionEffectOnElementDieOnPlay = true;
    }

    void InitBasicMission()
    {
        if (FindBasicMissionType() is { } type) _igm.MissionManager.AddMissionCallback(type, element =>
        {
            if (CanShowBasicMissionEffectOnElementDieOnPlay) ShowBasicMissionEffectOnPlay(element.ID, 1, element.Node.WorldPosition);
        });
    }

    MissionTypeData? FindBasicMissionType()
    {
        if (Global.ServerUserInfo?.BasicMissionInfo.currentMissionInfo is not { } mission || DataManager.I.GetMissionData(mission.ID) is not { } row) return null;
        return DataManager.I.GetMissionTypeData(row.missionTypeID);
    }

    void CheckShowBasicMissionEffectOnPlay(int elementID, int count, Vector2 worldPos)
    {
        if (FindBasicMissionType()?.elementIDs.Contains(elementID) is true) ShowBasicMissionEffectOnPlay(elementID, count, worldPos);
    }

    void ShowBasicMissionEffectOnPlay(int elementID, int count, Vector2 worldPos)
    {
        if (_igm.StartInfo.applyContents && _igm.State == InGameState.Play) OnShowBasicMissionEffectOnPlay?.Invoke(elementID, count, worldPos);
    }

    void InitLevelHasJumpUpForAuto()
    {
        LevelHasJumpUpForAuto = _spawnInfoList.Exists(static info => JumpsUp(info.ID)) || JumpsUpIn(_igm.LevelData_Board) || JumpsUpIn(_igm.LevelData_Board_Spawn) || JumpsUpIn(_igm.LevelData_BoardCover2);

        static bool JumpsUpIn(InGameLevelSubData_Board board) => board.cellDataList.Exists(static cell => JumpsUp(cell.baseElementID) || JumpsUp(cell.coverElementID));
        static bool JumpsUp(int id) => id is not (0 or Common.CE_ID_NONE) && ElementResManager.GetElementResource(id)?.HasJumpUpStage() is true;
    }
}
