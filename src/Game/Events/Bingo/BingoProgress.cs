namespace Fernwick;

/// Of the cell that the player has chosen.
public sealed class BingoProgress : ALevelProgress
{
    public override State? Of(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.Bingo) && !player.IsAbusingState()
            && player.BingoMissionData?.GetPlayingMissionData() is { isRewarded: false } cell ? State.Of(cell) : null;

    /// The last cell of a line brings more than its own prize.
    public override State? AheadOf(PlayerView player)
    {
        if (base.AheadOf(player) is not { } state) return null;
        return player.BingoMissionData is { } bingo && bingo.GetPlayingMissionData() is { } cell && BingoCells.CompletesLine(bingo, cell)
            ? state with { Words = StringDataManager.I.GetString("ahead.bingo_line") } : state;
    }
}
