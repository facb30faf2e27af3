namespace Fernwick;

/// Of the cell that the player has chosen.
public sealed class BingoProgress : ALevelProgress
{
    public override State? Of(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.Bingo) && !player.IsAbusingState()
            && player.BingoMissionData?.GetPlayingMissionData() is { isRewarded: false } cell ? State.Of(cell) : null;
}
