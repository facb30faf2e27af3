namespace Fernwick;

public sealed class SS_Board
{
    public List<ReservedSpawnInfoData> reservedSpawnInfoDataList = [];
    public uint nextElementUID;

    public sealed class ReservedSpawnInfoData
    {
        public Coord coord;
        public List<ReservedSpawnData> reservedSpawnDataList = [];
    }
}
