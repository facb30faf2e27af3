namespace Fernwick;

/// <summary>A badge with the number of new puzzle pieces. If `_countsLoose` is true, pieces that the player has seen, but not put into place yet,
/// count, too. Shows an alert mark instead of the number 0.</summary>
public sealed class UIPuzzleBadge : Component
{
    Node _pieces = null!, _alert = null!;
    Text _countText = null!;
    bool _countsLoose = true;

    public void SetInfo()
    {
        var count = Global.Notes?.notShownDirection_EpisodePuzzlePieceList.Count ?? 0;
        // Count at least the new pieces. Some of them may have fallen into their own cells, so `CountLoosePieces` leaves them out.
        if (_countsLoose) count = Math.Max(count, Global.Player?.EpisodePuzzleDataList.Sum(static puzzle => puzzle.CountLoosePieces()) ?? 0);
        (_pieces.Active, _alert.Active) = (count > 0, count == 0);
        _countText.SetNumber(count);
    }
}
