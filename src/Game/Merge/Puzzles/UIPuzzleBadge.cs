namespace Fernwick;

/// How many pieces the player has yet to see in the puzzle; on the album, how many are still to be put in. Without any, it may still call for a
/// puzzle that lacks none.
public sealed class UIPuzzleBadge : Component
{
    Node _pieces = null!, _alert = null!;
    Text _countText = null!;
    bool _countsLoose = true;

    public void SetInfo()
    {
        var count = Global.Notes?.notShownDirection_EpisodePuzzlePieceList.Count ?? 0;
        // Some have fallen into their own cells.
        if (_countsLoose) count = Math.Max(count, Global.Player?.EpisodePuzzleDataList.Sum(static puzzle => puzzle.CountLoosePieces()) ?? 0);
        (_pieces.Active, _alert.Active) = (count > 0, count == 0);
        _countText.SetNumber(count);
    }
}
