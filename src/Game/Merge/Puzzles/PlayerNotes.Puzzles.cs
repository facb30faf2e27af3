namespace Fernwick;

public sealed partial class PlayerNotes
{
    public int lastShownTooltip_EpisodePuzzleID;
    public List<int> notShownDirection_EpisodePuzzlePieceList = [];
    public int albumScrollUnitIndex = -1;
}
