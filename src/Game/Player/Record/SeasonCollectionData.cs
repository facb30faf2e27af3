namespace Fernwick;

/// The frame of one season, which fills deal by deal.
public sealed class SeasonCollectionData
{
    [FireStoreField(1)] public int ID;
    [FireStoreField(2)] public ContentsOpenType contentsOpenType;
    [FireStoreField(3)] public List<int> frameDealOrderList = [];
    [FireStoreField(4)] public int frameDealID;
    [FireStoreField(5)] public SeasonType seasonType;
}
