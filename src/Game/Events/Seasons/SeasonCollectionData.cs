namespace Fernwick;

/// <summary>The parts that the player has of a picture or a decoration, from one year.</summary>
public sealed class SeasonCollectionData
{
    [Field(1)] public int ID;
    [Field(2)] public ContentsOpenType contentsOpenType;
    [Field(3)] public List<int> frameOrderList = [];
    [Field(4)] public int pictureID;
    [Field(5)] public SeasonType seasonType;

    /// <summary>Place at the fair, from 1. Below 0 if the player has put the thing away, and 0 if it can take any free place.</summary>
    [Field(6)] public int place;

    /// <summary>Things with a lower number came to their places earlier.</summary>
    [Field(7)] public int turn;

    /// <summary>True if the player has bought a golden frame for the picture. Decorations have none.</summary>
    [Field(8)] public bool hasGoldenFrame;

    /// <summary>True if the player has put the thing up at the fair, and not the game.</summary>
    [Field(9)] public bool isChosen;
}
