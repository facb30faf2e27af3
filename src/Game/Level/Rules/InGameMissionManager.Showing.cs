namespace Fernwick;

/// <summary>Tells the screen when a move has counted for the player's mission.</summary>
public sealed partial class InGameMissionManager
{
    /// <summary>False while a group dies: its pieces get one effect together. Blockers beside the group still get their own.</summary>
    public bool CanShowBasicMissionEffectOnElementDieOnPlay { get; set; } = true;

    /// <summary>Called with the mission, how much a move has added to it, and the world position.</summary>
    public Action<MissionData, int, Vector2>? OnShowBasicMissionEffectOnPlay { get; set; }

    InGameManager Manager => World.Get<InGameManager>();

    public void ResetBasicMission()
    {
        ResetMissionCallback();
        CanShowBasicMissionEffectOnElementDieOnPlay = true;
    }

    public void InitBasicMission()
    {
        if (FindBasicMission()?.GetMissionTypeData() is { } type) AddMissionCallback(type, element =>
        {
            if (CanShowBasicMissionEffectOnElementDieOnPlay || !element.IsPiece())
                CheckShowBasicMissionEffectOnPlay(element.ID, 1, element.Node.WorldPosition);
        });
    }

    MissionData? FindBasicMission() =>
        Global.Player is { } player && BasicMissionChain.IsOn(player)
            && !BasicMissionRules.HadEnded(player.BasicMissionData, Manager.StartInfo.enterInGameTicks)
            ? player.BasicMissionData.currentMissionData!.GetRow() : null;

    public void CheckShowBasicMissionEffectOnPlay(int elementID, int count, Vector2 worldPos)
    {
        if (!Manager.StartInfo.applyContents || Manager.State != InGameState.Play || FindBasicMission() is not { } mission) return;
        if (mission.GetMissionTypeData()?.elementIDs.Contains(elementID) is true) OnShowBasicMissionEffectOnPlay?.Invoke(mission, count, worldPos);
    }
}
