namespace Fernwick;

/// What the player has plenty of is no present: it would only pile up.
public sealed partial class PlayerRecord
{
    const int CoinStep = 5;

    /// Prizes that bring coins in the place of their power-ups and boosters, by their numbers.
    [Field(2116)] public List<int> prizesAsCoins = [];

    bool HasPlentyOf(PrePlayBoosterType type) => GetPrePlayBoosterCount(type) >= Constants.plentyOfBoosters;
    bool HasPlentyOf(int boosterID) => GetBoosterCount(boosterID) >= Constants.plentyOfBoosters;

    /// An event lays out its prizes. What they bring is settled now: one that was shown stays the same until it is won.
    public void LayOutPrizes(IEnumerable<int> rewardIDs)
    {
        foreach (var id in rewardIDs.Distinct())
        {
            prizesAsCoins.Remove(id);
            if (DataManager.I.GetRewardData(id) is { } row && IsHeap(WithoutUseless(row))) prizesAsCoins.Add(id);
        }
    }

    /// There is nothing else in it for levels.
    bool IsHeap(GameRewardData reward) => reward.prePlayBoosterTypes.Length + reward.boosterIDs.Length > 0
        && Array.TrueForAll(reward.prePlayBoosterTypes, HasPlentyOf) && Array.TrueForAll(reward.boosterIDs, HasPlentyOf);

    /// As this player gets it, apart from what there is no room for.
    public GameRewardData AsGiven(GameRewardData reward)
    {
        reward = WithoutUnusedLives(WithoutUseless(reward));
        if (!prizesAsCoins.Contains(reward.ID)) return reward;
        var rest = reward.Split(static _ => true, static _ => true, out var heap);
        return heap is null ? reward
            : rest.CloneWithCombine(new() { gold = (int)Math.Ceiling(DataManager.I.GetWorthInCoins(heap) / 2 / CoinStep) * CoinStep });
    }

    /// Letters bring energy to whom levels cost nothing for a long time, and so does room for more lives.
    GameRewardData WithoutUnusedLives(GameRewardData reward)
    {
        if (reward.ID == 0) return reward;
        foreach (var fare in LevelFare.All)
        {
            if (!HasPlentyOf(fare.Unlimited) || DataManager.I.IsSold(reward)) continue;
            var count = fare.SurplusIn(reward);
            if (fare == LevelFare.Life)
            {
                reward = reward.Split(TimeBasedItemType.AddMaxLife3, out var room);
                if (room is not null) count += LevelFare.MoreLives;
            }
            if (count == 0) continue;
            reward = reward.CloneWithCombine(InsteadOf(count * 60L * fare.MinutesForSurplus));
            fare.SurplusIn(reward) = 0;
        }
        return reward;
    }

    // ---- time in which something costs nothing

    /// Who has half an hour of it has no use for more.
    public bool HasPlentyOf(TimeBasedItemType type) => GetTimeLeft(type) >= Constants.plentyOfTimeMinute * TimeSpan.TicksPerMinute;

    /// It becomes energy then, as a letter does that nobody has room for.
    public GameRewardData WithoutHeapsOfTime(GameRewardData reward)
    {
        foreach (var type in Array.FindAll(reward.timeBasedItemTypes, HasPlentyOf))
        {
            reward = reward.Split(type, out var time);
            reward = reward.CloneWithCombine(InsteadOf(time!.timeBasedItemDurationInSeconds[0]));
        }
        return reward;
    }

    GameRewardData InsteadOf(long seconds) =>
        WithoutUselessEnergy(new() { energy = (int)(seconds / 60 * Constants.surplusEnergy / Constants.surplusHeartEquivalentTimeMinute) });
}
