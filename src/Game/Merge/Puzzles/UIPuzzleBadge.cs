namespace Fernwick;

/// How many pieces wait on the way to the puzzles. Without any, it may still call for a puzzle.
public sealed class UIPuzzleBadge : Component
{
    Node _pieces = null!, _alert = null!;
    Text _countText = null!;

    public void SetInfo()
    {
        var count = Global.Player is { } player ? WaitingPieces.Count(player) : 0;
        (_pieces.Active, _alert.Active) = (count > 0, count == 0);
        _countText.SetNumber(count);
    }
}
