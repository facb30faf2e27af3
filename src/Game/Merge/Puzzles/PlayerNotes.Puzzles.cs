namespace Fernwick;

public sealed partial class PlayerNotes
{
    public int lastShownTooltip_EpisodePuzzleID;
    public List<int> notShownDirection_EpisodePuzzlePieceList = [];
    public int albumScrollUnitIndex = -1;

    /// Since the last piece was won, the player has seen on the map where it waits.
    public bool hasSeenPiecesOnMap;
}
