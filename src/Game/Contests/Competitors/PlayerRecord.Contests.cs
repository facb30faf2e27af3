namespace Fernwick;

public sealed partial class PlayerRecord
{
    public sealed partial class AsyncMultiPlayData
    {
        static ConstData Constants => ConstDataManager.I.Data;
        static DateTime Now => MultiPlayManager.SyncedNow;
    }
}
