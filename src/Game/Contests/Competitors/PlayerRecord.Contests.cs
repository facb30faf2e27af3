namespace Fernwick;

public sealed partial class PlayerRecord
{
    public sealed partial class ContestData
    {
        static ConstData Constants => ConstDataManager.I.Data;
        static DateTime Now => ContestManager.SyncedNow;
    }
}
