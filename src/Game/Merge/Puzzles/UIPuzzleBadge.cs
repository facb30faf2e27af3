namespace Fernwick;

/// How many pieces wait on the way to the puzzles: red as long as some are new, and then green until all lie where they belong.
public sealed class UIPuzzleBadge : Component
{
    UINumberBadge _new = null!;
    Node _loose = null!;
    Text _looseText = null!;

    public void SetInfo()
    {
        var count = Global.Notes?.notShownDirection_EpisodePuzzlePieceList.Count ?? 0;
        var loose = Global.Player?.CountLoosePieces() ?? 0;
        _new.SetNumber(count);
        _loose.Active = count == 0 && loose > 0;
        _looseText.SetNumber(loose);
    }
}
