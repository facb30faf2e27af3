namespace Fernwick;

/// What the player has plenty of is no present: it would only pile up.
public sealed partial class PlayerRecord
{
    const int CoinStep = 5;

    /// Prizes that bring coins in the place of their power-ups and boosters, by their numbers.
    [Field(2116)] public List<int> prizesAsCoins = [];

    /// Those that bring energy in the place of their letters.
    [Field(2117)] public List<int> prizesWithoutLetters = [];

    bool HasPlentyOf(PrePlayBoosterType type) => GetPrePlayBoosterCount(type) >= Constants.plentyOfBoosters;
    bool HasPlentyOf(int boosterID) => GetBoosterCount(boosterID) >= Constants.plentyOfBoosters;

    /// Levels cost nothing for a long time, or the inbox is full.
    bool HasPlentyOf(LevelFare fare) => HasPlentyOf(fare.Unlimited) || fare.Inbox(this)?.Count >= fare.InboxMax;

    /// An event lays out its prizes. What they bring is settled now: one that was shown stays the same until it is won.
    public void LayOutPrizes(IEnumerable<int> rewardIDs)
    {
        foreach (var id in rewardIDs.Distinct())
        {
            prizesAsCoins.Remove(id);
            prizesWithoutLetters.Remove(id);
            if (DataManager.I.GetRewardData(id) is not { } row) continue;
            var prize = WithoutUseless(row);
            if (IsHeap(prize)) prizesAsCoins.Add(id);
            if (LevelFare.All.Any(fare => fare.SurplusIn(prize) > 0 && HasPlentyOf(fare))) prizesWithoutLetters.Add(id);
        }
    }

    /// There is nothing else in it for levels.
    bool IsHeap(GameRewardData reward) => reward.prePlayBoosterTypes.Length + reward.boosterIDs.Length > 0
        && Array.TrueForAll(reward.prePlayBoosterTypes, HasPlentyOf) && Array.TrueForAll(reward.boosterIDs, HasPlentyOf);

    /// As this player gets it, apart from what there is no room for.
    public GameRewardData AsGiven(GameRewardData reward)
    {
        reward = WithoutUseless(reward);
        if (prizesWithoutLetters.Contains(reward.ID)) reward = WithoutLetters(reward);
        if (!prizesAsCoins.Contains(reward.ID)) return reward;
        var rest = reward.Split(static _ => true, static _ => true, out var heap);
        return heap is null ? reward
            : rest.CloneWithCombine(new() { gold = (int)Math.Ceiling(DataManager.I.GetWorthInCoins(heap) / 2 / CoinStep) * CoinStep });
    }

    GameRewardData WithoutLetters(GameRewardData reward)
    {
        foreach (var fare in LevelFare.All)
        {
            if (fare.SurplusIn(reward) is not (> 0 and var count)) continue;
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
