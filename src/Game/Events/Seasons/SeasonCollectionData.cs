namespace Fernwick;

/// What the player has of a picture or a decoration that a season has brought.
public sealed class SeasonCollectionData
{
    [Field(1)] public int ID;
    [Field(2)] public ContentsOpenType contentsOpenType;
    [Field(3)] public List<int> frameOrderList = [];
    [Field(4)] public int pictureID;
    [Field(5)] public SeasonType seasonType;

    /// At the fair, from 1; below 0 when the player has put it away. 0 for what takes any that is free.
    [Field(6)] public int place;

    /// It took that place after all that have a lower one.
    [Field(7)] public int turn;

    /// Of a picture.
    [Field(8)] public bool hasGoldenFrame;

    /// The player has put it up there.
    [Field(9)] public bool isChosen;
}
