namespace Fernwick;

/// How many pieces the player has yet to see in the puzzle. Without any, it may still call for one that lacks none.
public sealed class UIPuzzleBadge : Component
{
    Node _pieces = null!, _alert = null!;
    Text _countText = null!;

    public void SetInfo()
    {
        var count = Global.Notes?.notShownDirection_EpisodePuzzlePieceList.Count ?? 0;
        (_pieces.Active, _alert.Active) = (count > 0, count == 0);
        _countText.SetNumber(count);
    }
}
