namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// <summary>A gift of the customer support that waits for the player.</summary>
    public sealed class CSRewardData
    {
        /// <summary>Number of the gift. No other gift for this player has it. 0 for a gift that stays in this record.</summary>
        [Field(99)] public uint UID;
        [Field(0)] public int coin;
        [Field(1)] public int life;
        [Field(3)] public List<BoosterData> boosterDataList = [];
        [Field(4)] public List<PrePlayBoosterData> prePlayBoosterDataList = [];
        [Field(5)] public int ticket;
        [Field(6)] public int energy;

        public bool HasReward() => coin > 0 || life > 0 || ticket > 0 || energy > 0 || boosterDataList.Count > 0 || prePlayBoosterDataList.Count > 0;

        /// <summary>Adds another gift that has come before this one was opened.</summary>
        public void Add(CSRewardData other)
        {
            (coin, life) = (Stocks.Sum(coin, other.coin), Stocks.Sum(life, other.life));
            (ticket, energy) = (Stocks.Sum(ticket, other.ticket), Stocks.Sum(energy, other.energy));
            foreach (var booster in other.boosterDataList) boosterDataList.AddCount(booster.ID, booster.count);
            foreach (var booster in other.prePlayBoosterDataList) prePlayBoosterDataList.AddCount(booster.boosterType, booster.count);
        }

        public void Clear()
        {
            (coin, life, ticket, energy) = (0, 0, 0, 0);
            boosterDataList.Clear();
            prePlayBoosterDataList.Clear();
        }

        public GameRewardData ToGameRewardData()
        {
            var boosters = boosterDataList.FindAll(booster => booster.count > 0);
            var prePlayBoosters = prePlayBoosterDataList.FindAll(booster => booster.count > 0);
            return new()
            {
                gold = coin,
                heart = life,
                ticket = ticket,
                energy = energy,
                boosterIDs = [.. boosters.Select(booster => booster.ID)],
                boosterCounts = [.. boosters.Select(booster => booster.count)],
                prePlayBoosterTypes = [.. prePlayBoosters.Select(booster => booster.boosterType)],
                prePlayBoosterCounts = [.. prePlayBoosters.Select(booster => booster.count)],
            };
        }

        public CSRewardData Clone() => CloudForm.Copy(this);
    }
}
