namespace Fernwick;

/// Shows what counts for the player's mission, and what players that look ahead must know of the level.
public sealed partial class InGameLogic
{
    /// One show for a group, not one for each of its pieces.
    public bool CanShowBasicMissionEffectOnElementDieOnPlay { get; set; } = true;

    /// The mission, how much a move has done for it, and where.
    public Action<MissionData, int, Vector2>? OnShowBasicMissionEffectOnPlay { get; set; }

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
        if (FindBasicMission()?.GetMissionTypeData() is { } type) _igm.MissionManager.AddMissionCallback(type, element =>
        {
            if (CanShowBasicMissionEffectOnElementDieOnPlay) CheckShowBasicMissionEffectOnPlay(element.ID, 1, element.Node.WorldPosition);
        });
    }

    MissionData? FindBasicMission() =>
        Global.Player is { } player && BasicMissionChain.IsOn(player)
            && !BasicMissionRules.HadEnded(player.BasicMissionData, _igm.StartInfo.enterInGameTicks)
            ? DataManager.I.GetMissionData(player.BasicMissionData.currentMissionData!.ID) : null;

    void CheckShowBasicMissionEffectOnPlay(int elementID, int count, Vector2 worldPos)
    {
        if (!_igm.StartInfo.applyContents || _igm.State != InGameState.Play || FindBasicMission() is not { } mission) return;
        if (mission.GetMissionTypeData()?.elementIDs.Contains(elementID) is true) OnShowBasicMissionEffectOnPlay?.Invoke(mission, count, worldPos);
    }

    void InitLevelHasJumpUpForAuto()
    {
        LevelHasJumpUpForAuto = Goals.GoalInfos.Exists(static goal => JumpsUp(goal.ID))
            || _spawnInfoList.Exists(static info => JumpsUp(info.ID)) || JumpsUpIn(_igm.LevelData_Board)
            || JumpsUpIn(_igm.LevelData_Board_Spawn) || JumpsUpIn(_igm.LevelData_BoardCover2);

        static bool JumpsUpIn(InGameLevelSubData_Board board) =>
            board.cellDataList.Exists(static cell => JumpsUp(cell.baseElementID) || JumpsUp(cell.coverElementID));
        static bool JumpsUp(int id) => id is not (0 or ElementIDs.CE_ID_NONE) && ElementResManager.GetElementResource(id)?.HasJumpUpStage() is true;
    }
}
