namespace Fernwick;

/// Of the cell that the player has chosen.
public sealed class BingoProgress : ALevelProgress
{
    /// Once it is done, how many are done on the board.
    public override State? Of(PlayerView player)
    {
        if (!player.IsOpenContents(ContentsOpenType.Bingo) || player.IsAbusingState() || player.BingoMissionData is not { } bingo
            || bingo.GetPlayingMissionData() is not { isRewarded: false } cell || State.Of(cell) is not { } state) return null;
        return state.IsDone ? state with { Text = $"{BingoCells.CountDone(bingo)} / {bingo.missionDataList!.Count}" } : state;
    }

    /// The last cell of a line brings more than its own prize.
    public override State? AheadOf(PlayerView player)
    {
        if (base.AheadOf(player) is not { } state) return null;
        return player.BingoMissionData is { } bingo && bingo.GetPlayingMissionData() is { } cell && BingoCells.CompletesLine(bingo, cell)
            ? state with { Words = StringDataManager.I.GetString("ahead.bingo_line") } : state;
    }
}
