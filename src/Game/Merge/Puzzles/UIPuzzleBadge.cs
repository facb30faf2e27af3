namespace Fernwick;

/// A badge with the number of new puzzle pieces. With `_countsLoose` it also counts seen pieces that aren't in place yet. If the number is 0, an
/// alert mark can take the badge's place.
public sealed class UIPuzzleBadge : Component
{
    Node _pieces = null!, _alert = null!;
    Text _countText = null!;
    bool _countsLoose = true;

    public void SetInfo()
    {
        var count = Global.Notes?.notShownDirection_EpisodePuzzlePieceList.Count ?? 0;
        // Count at least the new pieces: some may lie in their own cells already, so that they aren't loose.
        if (_countsLoose) count = Math.Max(count, Global.Player?.EpisodePuzzleDataList.Sum(static puzzle => puzzle.CountLoosePieces()) ?? 0);
        (_pieces.Active, _alert.Active) = (count > 0, count == 0);
        _countText.SetNumber(count);
    }
}
