namespace Fernwick;

/// The player's progress with the current fair task.
public sealed class BasicMissionProgress : ALevelProgress
{
    public override State? Of(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.BasicMission) && player.BasicMissionData is var chain && chain.IsPlaying()
            && !BasicMissionChain.IsOver(chain) && State.Of(chain.currentMissionData) is { } state
            ? state with { AskedBy = DataManager.I.GetBasicMissionData(chain.ID)?.titleID ?? "" } : null;

    public override bool IsIntroduced(PlayerView player) =>
        IsKnown(ContentsOpenType.BasicMission) || Global.Notes!.currentBasicMissionUID == player.BasicMissionData.UID;

    /// On the last day, the tasks have words of their own and count as a new goal. So the host may name them even if he did so the day before.
    public override State? FindGoal(PlayerView player) => base.FindGoal(player) is { } state ? state with
    {
        Words = GetEndTicks(player) <= GameTimeManager.UtcNow.AddDays(1).Ticks ? StringDataManager.I.GetString("ahead.missions_today") : "",
    } : null;

    public override long GetEndTicks(PlayerView player) => BasicMissionChain.GetEndTicks(player.BasicMissionData);
}
