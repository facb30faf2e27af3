namespace Fernwick;

/// Of the mission that comes next.
public sealed class BasicMissionProgress : ALevelProgress
{
    public override State? Of(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.BasicMission) && player.BasicMissionData is var chain && chain.IsPlaying()
            && !BasicMissionChain.IsOver(chain) ? State.Of(chain.currentMissionData) : null;

    public override bool IsIntroduced(PlayerView player) => Global.Notes!.currentBasicMissionUID == player.BasicMissionData.UID;

    public override long GetEndTicks(PlayerView player) => BasicMissionChain.GetEndTicks(player.BasicMissionData);
}
