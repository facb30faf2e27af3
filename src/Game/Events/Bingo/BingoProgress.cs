namespace Fernwick;

/// <summary>The player's progress with the chosen cell of the bingo board.</summary>
public sealed class BingoProgress : ALevelProgress
{
    /// <summary>Used instead of `DoneTextID` if only one cell of the line is missing now.</summary>
    public string NearLineTextID { get; set; } = "";

    /// <summary>Used instead of `DoneTextID` if the line is full.</summary>
    public string LineTextID { get; set; } = "";

    public override string GetDoneTextID(PlayerView after) =>
        after.BingoMissionData is not { } bingo || bingo.GetPlayingMissionData() is not { } cell ? DoneTextID
        : BingoCells.CountOpen(BingoCells.FindBestLine(bingo, cell)) switch { 0 => LineTextID, 1 => NearLineTextID, _ => DoneTextID };

    /// <summary>Returns the progress of the chosen cell. If it is done, the text says how many cells of its line are done.</summary>
    public override State? Of(PlayerView player)
    {
        if (!player.IsOpenContents(ContentsOpenType.Bingo) || player.IsAbusingState() || player.BingoMissionData is not { } bingo
            || bingo.GetPlayingMissionData() is not { isRewarded: false } cell || State.Of(cell) is not { } state) return null;
        var open = BingoCells.CountOpen(BingoCells.FindBestLine(bingo, cell));
        return state.IsDone ? state with { Text = $"{BingoRules.BoardSize - open} / {BingoRules.BoardSize}" } : state;
    }

    /// <summary>Mentions the line if the chosen cell would complete it.</summary>
    public override State? FindGoal(PlayerView player)
    {
        if (base.FindGoal(player) is not { } state) return null;
        return player.BingoMissionData is { } bingo && bingo.GetPlayingMissionData() is { } cell && BingoCells.CompletesLine(bingo, cell)
            ? state with { Words = StringDataManager.I.GetString("ahead.bingo_line") } : state;
    }
}
