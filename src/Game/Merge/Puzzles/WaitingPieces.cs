namespace Fernwick;

/// Pieces in the trays of the puzzles, with those that the player has yet to see there. All ways to the album count the same ones.
public static class WaitingPieces
{
    public static int Count(PlayerView player, int episodeID)
    {
        if (player.GetEpisodePuzzleData(episodeID) is not { } puzzle) return 0;
        var cells = puzzle.PuzzlePieceIndexListInCell;
        var unseen = episodeID == player.FarthestEpisodeID ? Global.Notes!.notShownDirection_EpisodePuzzlePieceList : [];
        return cells.Where((piece, cell) => piece >= 0 && (piece != cell || unseen.Contains(piece))).Count();
    }

    /// In the puzzle to which they lead.
    public static int Count(PlayerView player) => Count(player, FindPuzzle(player));

    /// The newest one that has any, or 0.
    public static int FindPuzzle(PlayerView player) =>
        Enumerable.Range(1, player.FarthestEpisodeID).LastOrDefault(id => Count(player, id) > 0);
}
