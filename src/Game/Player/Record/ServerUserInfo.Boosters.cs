namespace Fernwick;

public sealed partial class ServerUserInfo
{
    public int GetBoosterCount(int ID) => Stocks.Sum(GetBoosterCount_Purchased(ID), GetBoosterCount_Rewarded(ID));
    public int GetBoosterCount_Purchased(int ID) => PurchasedUserAssetInfo.GetBoosterCount(ID);
    public int GetBoosterCount_Rewarded(int ID) => RewardedUserAssetInfo.GetBoosterCount(ID);
    public BoosterInfo? GetBoosterInfo_Purchased(int ID) => PurchasedUserAssetInfo.GetBoosterInfo(ID);
    public BoosterInfo? GetBoosterInfo_Rewarded(int ID) => RewardedUserAssetInfo.GetBoosterInfo(ID);

    public int GetPrePlayBoosterCount(PrePlayBoosterType type) => Stocks.Sum(GetPrePlayBoosterCount_Purchased(type), GetPrePlayBoosterCount_Rewarded(type));
    public int GetPrePlayBoosterCount_Purchased(PrePlayBoosterType type) => PurchasedUserAssetInfo.GetPrePlayBoosterCount(type);
    public int GetPrePlayBoosterCount_Rewarded(PrePlayBoosterType type) => RewardedUserAssetInfo.GetPrePlayBoosterCount(type);
    public PrePlayBoosterInfo? GetPrePlayBoosterInfo_Purchased(PrePlayBoosterType type) => PurchasedUserAssetInfo.GetPrePlayBoosterInfo(type);
    public PrePlayBoosterInfo? GetPrePlayBoosterInfo_Rewarded(PrePlayBoosterType type) => RewardedUserAssetInfo.GetPrePlayBoosterInfo(type);

    /// Both balances in one list.
    public List<BoosterInfo> MakeBoosterInfoList()
    {
        var boosters = PurchasedUserAssetInfo.boosterInfoList.ConvertAll(booster => new BoosterInfo { ID = booster.ID, count = booster.count });
        foreach (var booster in RewardedUserAssetInfo.boosterInfoList) boosters.AddCount(booster.ID, booster.count);
        return boosters;
    }

    // ---- free ones: a level uses them before the protocol at its end says so

    public BoosterInfo? GetFreeBoosterInfo(int ID) => FreeBoosterInfoList.Of(ID);
    public int GetFreeBoosterCount(int ID) => FreeBoosterInfoList.CountOf(ID);
    public void AddFreeBoosterInfo(int ID, int count) => FreeBoosterInfoList.AddCount(ID, count);
    public bool ConsumeFreeBoosterInfo(int ID) => FreeBoosterInfoList.ConsumeOne(ID);
    public PrePlayBoosterInfo? GetFreePrePlayBoosterInfo(PrePlayBoosterType type) => FreePrePlayBoosterInfoList.Of(type);
    public int GetFreePrePlayBoosterCount(PrePlayBoosterType type) => FreePrePlayBoosterInfoList.CountOf(type);
    public void AddFreePrePlayBoosterInfo(PrePlayBoosterType type, int count) => FreePrePlayBoosterInfoList.AddCount(type, count);
    public bool ConsumeFreePrePlayBoosterInfo(PrePlayBoosterType type) => FreePrePlayBoosterInfoList.ConsumeOne(type);

    public sealed class UserAssetInfo
    {
        [FireStoreField(0)] public int coin;
        [FireStoreField(1)] public int life;
        [FireStoreField(2)] public int star;
        [FireStoreField(5)] public int ticket;
        [FireStoreField(6)] public int energy;
        [FireStoreField(3)] public List<BoosterInfo> boosterInfoList = [];
        [FireStoreField(4)] public List<PrePlayBoosterInfo> prePlayBoosterInfoList = [];

        public BoosterInfo? GetBoosterInfo(int ID) => boosterInfoList.Of(ID);
        public int GetBoosterCount(int ID) => boosterInfoList.CountOf(ID);
        public void SetBoosterInfo(int ID, int count) => boosterInfoList.SetCount(ID, count);
        public void AddBoosterCount(int ID, int count) => boosterInfoList.AddCount(ID, count);
        public PrePlayBoosterInfo? GetPrePlayBoosterInfo(PrePlayBoosterType type) => prePlayBoosterInfoList.Of(type);
        public int GetPrePlayBoosterCount(PrePlayBoosterType type) => prePlayBoosterInfoList.CountOf(type);
        public void SetPrePlayBoosterInfo(PrePlayBoosterType type, int count) => prePlayBoosterInfoList.SetCount(type, count);
        public void AddPrePlayBoosterCount(PrePlayBoosterType type, int count) => prePlayBoosterInfoList.AddCount(type, count);

        /// Stars don't count; the order of the boosters doesn't either.
        public bool IsInfoEqual(UserAssetInfo other) =>
            (coin, life, ticket, energy) == (other.coin, other.life, other.ticket, other.energy)
            && Entries(boosterInfoList).SequenceEqual(Entries(other.boosterInfoList))
            && Entries(prePlayBoosterInfoList).SequenceEqual(Entries(other.prePlayBoosterInfoList));

        static IEnumerable<(int, int)> Entries(List<BoosterInfo> boosters) => boosters.OrderBy(booster => booster.ID).Select(booster => (booster.ID, booster.count));
        static IEnumerable<(PrePlayBoosterType, int)> Entries(List<PrePlayBoosterInfo> boosters) => boosters.OrderBy(booster => booster.boosterType).Select(booster => (booster.boosterType, booster.count));

        /// Whether anything here is more than there. A booster that the other doesn't know is more, even without any left.
        public bool IsAssetExceeded(UserAssetInfo other) =>
            coin > other.coin || life > other.life || ticket > other.ticket || energy > other.energy
            || boosterInfoList.Exists(booster => other.GetBoosterInfo(booster.ID) is not { } known || known.count < booster.count)
            || prePlayBoosterInfoList.Exists(booster => booster.count != 0 && other.GetPrePlayBoosterCount(booster.boosterType) < booster.count);
    }
}
