namespace Fernwick;

/// Of the cell that the player has chosen.
public sealed class BingoProgress : ALevelProgress
{
    /// It leads to a bingo with one square more.
    public string DoneNearLine { get; set; } = "";

    /// It is one.
    public string DoneWithLine { get; set; } = "";

    public override string DoneOf(PlayerView after) => after.BingoMissionData is not { } bingo || bingo.GetPlayingMissionData() is not { } cell ? Done
        : BingoCells.CountOpen(BingoCells.FindBestLine(bingo, cell)) switch { 0 => DoneWithLine, 1 => DoneNearLine, _ => Done };

    /// Once it is done, how many are done in its line.
    public override State? Of(PlayerView player)
    {
        if (!player.IsOpenContents(ContentsOpenType.Bingo) || player.IsAbusingState() || player.BingoMissionData is not { } bingo
            || bingo.GetPlayingMissionData() is not { isRewarded: false } cell || State.Of(cell) is not { } state) return null;
        var open = BingoCells.CountOpen(BingoCells.FindBestLine(bingo, cell));
        return state.IsDone ? state with { Text = $"{BingoRules.BoardSize - open} / {BingoRules.BoardSize}" } : state;
    }

    /// The last cell of a line brings more than its own prize.
    public override State? AheadOf(PlayerView player)
    {
        if (base.AheadOf(player) is not { } state) return null;
        return player.BingoMissionData is { } bingo && bingo.GetPlayingMissionData() is { } cell && BingoCells.CompletesLine(bingo, cell)
            ? state with { Words = StringDataManager.I.GetString("ahead.bingo_line") } : state;
    }
}
