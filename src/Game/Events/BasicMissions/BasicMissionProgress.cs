namespace Fernwick;

/// <summary>The player's progress with the current fair task.</summary>
public sealed class BasicMissionProgress : ALevelProgress
{
    public override State? Of(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.BasicMission) && player.BasicMissionData is var chain && chain.IsPlaying()
            && !BasicMissionChain.IsOver(chain) && State.Of(chain.currentMissionData) is { } state
            ? state with { AskedBy = DataManager.I.GetBasicMissionData(chain.ID)?.titleID ?? "" } : null;

    public override bool IsIntroduced(PlayerView player) =>
        IsKnown(ContentsOpenType.BasicMission) || Global.Notes!.currentBasicMissionUID == player.BasicMissionData.UID;

    /// <summary>Adds another text on the last day of the tasks. The host may then name the tasks even if he did so the day before.</summary>
    public override State? FindGoal(PlayerView player) => base.FindGoal(player) is { } state ? state with
    {
        Words = GetEndTicks(player) <= GameTimeManager.UtcNow.AddDays(1).Ticks ? StringDataManager.I.GetString("ahead.missions_today") : "",
    } : null;

    public override long GetEndTicks(PlayerView player) => BasicMissionChain.GetEndTicks(player.BasicMissionData);
}
