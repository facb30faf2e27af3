namespace Fernwick;

public sealed partial class PlayerNotes
{
    public int lastShownTooltip_EpisodePuzzleID;
    public List<int> notShownDirection_EpisodePuzzlePieceList = [];
    public int albumScrollUnitIndex = -1;

    /// <summary>True if the player has opened the map since the last piece was won. The map shows where the piece waits.</summary>
    public bool hasSeenPiecesOnMap;
}
