namespace Fernwick;

/// Of the cell that the player has chosen.
public sealed class BingoProgress : ALevelProgress
{
    /// What the host says where the cell fills a line.
    string _aheadOfLine = "";

    public override string GetAhead(PlayerView player) =>
        player.BingoMissionData is { } bingo && bingo.GetPlayingMissionData() is { } cell && BingoCells.CompletesLine(bingo, cell) ? _aheadOfLine : Ahead;

    public override State? Of(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.Bingo) && !player.IsAbusingState()
            && player.BingoMissionData?.GetPlayingMissionData() is { isRewarded: false } cell ? State.Of(cell) : null;
}
