namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// <summary>Balances and boosters. A player has two of these objects: for things bought with money, and for things that the game gave.</summary>
    public sealed class UserAssetData
    {
        [Field(0)] public int coin;
        [Field(1)] public int life;
        [Field(2)] public int star;
        [Field(3)] public List<BoosterData> boosterDataList = [];
        [Field(4)] public List<PrePlayBoosterData> prePlayBoosterDataList = [];
        [Field(5)] public int ticket;
        [Field(6)] public int energy;

        public BoosterData? GetBoosterData(int ID) => boosterDataList.Of(ID);
        public int GetBoosterCount(int ID) => boosterDataList.CountOf(ID);
        public void SetBoosterData(int ID, int count) => boosterDataList.SetCount(ID, count);
        public void AddBoosterCount(int ID, int count) => boosterDataList.AddCount(ID, count);
        public int GetPrePlayBoosterCount(PrePlayBoosterType type) => prePlayBoosterDataList.CountOf(type);
        public void SetPrePlayBoosterData(PrePlayBoosterType type, int count) => prePlayBoosterDataList.SetCount(type, count);
        public void AddPrePlayBoosterCount(PrePlayBoosterType type, int count) => prePlayBoosterDataList.AddCount(type, count);
        public int ConsumeBooster(int ID, int count) => boosterDataList.Consume(ID, count);
        public int ConsumePrePlayBooster(PrePlayBoosterType type, int count) => prePlayBoosterDataList.Consume(type, count);

        /// <summary>Returns whether any balance or booster is higher here than in `other`.
        /// A booster that `other` doesn't list counts as higher, even if its count is 0.</summary>
        public bool IsAssetExceeded(UserAssetData other) =>
            coin > other.coin || life > other.life || ticket > other.ticket || energy > other.energy
            || boosterDataList.Exists(booster => other.GetBoosterData(booster.ID) is not { } known || known.count < booster.count)
            || prePlayBoosterDataList.Exists(booster => booster.count != 0 && other.GetPrePlayBoosterCount(booster.boosterType) < booster.count);
    }

    public class BoosterData : IStock<int>
    {
        [Field(0)] public int ID;
        [Field(1)] public int count;

        int IStock<int>.Key { get => ID; set => ID = value; }
        int IStock.Count { get => count; set => count = value; }
    }

    public class PrePlayBoosterData : IStock<PrePlayBoosterType>
    {
        [Field(0)] public PrePlayBoosterType boosterType;
        [Field(1)] public int count;

        PrePlayBoosterType IStock<PrePlayBoosterType>.Key { get => boosterType; set => boosterType = value; }
        int IStock.Count { get => count; set => count = value; }
    }
}
