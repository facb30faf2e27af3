namespace Fernwick;

/// <summary>Replaces parts of a reward by coins or energy, if the player has plenty of such things.</summary>
public sealed partial class PlayerRecord
{
    const int CoinStep = 5;

    /// <summary>Prizes in which coins or other things replace what the player has plenty of.</summary>
    [Field(2118)] public List<HeapInPrize> heapsInPrizes = [];

    /// <summary>IDs of prizes that bring energy or coins instead of letters.</summary>
    [Field(2117)] public List<int> prizesWithoutLetters = [];

    bool HasPlentyOf(PrePlayBoosterType type) => GetPrePlayBoosterCount(type) >= Constants.plentyOfBoosters;
    bool HasPlentyOf(int boosterID) => GetBoosterCount(boosterID) >= Constants.plentyOfBoosters;

    public bool HasPlentyOfEnergy => GetEnergy() >= Constants.plentyOfEnergy;

    /// <summary>True while levels cost nothing, or if the inbox is full.</summary>
    bool HasPlentyOf(LevelFare fare) => GetTimeLeft(fare.Unlimited) > 0 || fare.IsInboxFull(this);

    /// <summary>Settles the contents of these prizes. Called when an event shows them,
    /// so that each stays as it was shown until the player wins it.</summary>
    public void LayOutPrizes(IEnumerable<int> rewardIDs)
    {
        foreach (var id in rewardIDs.Distinct())
        {
            heapsInPrizes.RemoveAll(heap => heap.rewardID == id);
            prizesWithoutLetters.Remove(id);
            if (DataManager.I.GetRewardData(id) is not { } row) continue;
            var prize = WithoutUselessLives(row);
            var heap = new HeapInPrize { rewardID = id, wheelForTime = IsRoadDoubledByStreak };
            (heap.powerUps, heap.boosterIDs) = ([.. prize.prePlayBoosterTypes.Where(HasPlentyOf)], [.. prize.boosterIDs.Where(HasPlentyOf)]);
            var rest = prize.Split(heap.powerUps.Contains, heap.boosterIDs.Contains, out var things);
            if (prize.keepsThings && things is not null) ChooseScarceThings(heap, things.prePlayBoosterCounts.Sum() + things.boosterCounts.Sum());
            rest = WithoutHeapsOfTime(rest.CloneWithCombine(heap.MakeScarceThings()));
            if (LevelFare.All.Any(fare => fare.SurplusIn(prize) > 0 && HasPlentyOf(fare)))
            {
                prizesWithoutLetters.Add(id);
                rest = WithoutLetters(rest, asCoins: false);
            }
            heap.energy = rest.energy > 0 && GetsCoinsForEnergy(rest);
            if (heap.energy || heap.powerUps.Count + heap.boosterIDs.Count > 0 || prize.timeBasedItemTypes.Contains(TimeBasedItemType.HotTime))
                heapsInPrizes.Add(heap);
        }
    }

    /// <summary>Returns the reward as this player gets it, but still with the things that the player has no room for:
    /// `WithRoom` replaces those.</summary>
    public GameRewardData AsGiven(GameRewardData reward)
    {
        var plenty = heapsInPrizes.Find(heap => heap.rewardID == reward.ID);
        reward = WithoutUselessLives(reward);
        if (plenty?.wheelForTime ?? IsRoadDoubledByStreak) reward = WithWheelForDoubleTime(reward);
        ChoosePicture(ref reward);
        if (prizesWithoutLetters.Contains(reward.ID)) reward = WithoutLetters(reward, plenty?.energy is true);
        if (plenty is null) return reward;
        var rest = reward.Split(plenty.powerUps.Contains, plenty.boosterIDs.Contains, out var heap);
        var energy = plenty.energy ? reward.energy : 0;
        if (heap is null && energy == 0) return reward;
        var scarce = heap is null ? new() : plenty.MakeScarceThings();
        var worth = DataManager.I.GetWorthOfEnergy(energy) + (heap is null ? 0 : DataManager.I.GetWorthInCoins(heap))
            - DataManager.I.GetWorthInCoins(scarce);
        return rest.CloneWithCombine(scarce).CloneWithCombine(new() { gold = CoinsFor(Math.Max(0, worth)), energy = -energy });
    }

    /// <summary>Chooses the power-ups and boosters that the player has fewest of, each kind once.</summary>
    void ChooseScarceThings(HeapInPrize heap, int count)
    {
        List<(int Owned, int Booster, PrePlayBoosterType PowerUp)> kinds = [];
        for (var id = BoosterIDs.Dart; id <= BoosterIDs.Fortune; id++)
            if (IsOpenContents(BoosterIDs.BoosterIDToContentsOpenType(id))) kinds.Add((GetBoosterCount(id), id, PrePlayBoosterType.None));
        for (var type = PrePlayBoosterType.Color; type >= PrePlayBoosterType.Line; type--) kinds.Add((GetPrePlayBoosterCount(type), 0, type));
        var scarce = kinds.OrderBy(static kind => kind.Owned).Take(count).ToLookup(static kind => kind.Booster > 0);
        (heap.scarceBoosterIDs, heap.scarcePowerUps) =
            ([.. scarce[true].Select(static kind => kind.Booster)], [.. scarce[false].Select(static kind => kind.PowerUp)]);
    }

    /// <summary>Returns how many coins replace things of this price: three quarters of it.</summary>
    static int CoinsFor(decimal worth) => (int)Math.Ceiling(worth * 3 / 4 / CoinStep) * CoinStep;

    /// <summary>Returns whether coins replace the energy in a reward. `rest`: the reward without the things that are replaced in any case.</summary>
    bool GetsCoinsForEnergy(GameRewardData rest) => HasPlentyOfEnergy && (rest.HasThings || !rest.neverCoinsAlone);

    /// <summary>Kinds of things that the player had plenty of when a prize was shown.
    /// Coins replace them, or other things if the prize `keepsThings`.</summary>
    public sealed class HeapInPrize
    {
        [Field(1)] public int rewardID;
        [Field(2)] public List<PrePlayBoosterType> powerUps = [];
        [Field(3)] public List<int> boosterIDs = [];
        [Field(4)] public bool energy;

        /// <summary>True if a candy wheel replaces double time, because double time was of no use when the prize was shown.</summary>
        [Field(5)] public bool wheelForTime;

        /// <summary>Power-ups and boosters that replace the others if the prize `keepsThings`:
        /// those that the player had fewest of, one of each kind.</summary>
        [Field(6)] public List<PrePlayBoosterType> scarcePowerUps = [];
        [Field(7)] public List<int> scarceBoosterIDs = [];

        public GameRewardData MakeScarceThings() => new()
        {
            prePlayBoosterTypes = [.. scarcePowerUps], prePlayBoosterCounts = [.. scarcePowerUps.Select(static _ => 1)],
            boosterIDs = [.. scarceBoosterIDs], boosterCounts = [.. scarceBoosterIDs.Select(static _ => 1)],
        };
    }

    /// <summary>Chooses the picture of the gallery whose parts the reward brings.</summary>
    partial void ChoosePicture(ref GameRewardData reward);
    partial void GivePicture(GameRewardData reward, DateTime now);

    GameRewardData WithoutLetters(GameRewardData reward, bool asCoins)
    {
        foreach (var fare in LevelFare.All)
        {
            if (fare.SurplusIn(reward) is not (> 0 and var count)) continue;
            reward = reward.CloneWithCombine(InsteadOf(count * 60L * fare.MinutesForSurplus, asCoins));
            fare.SurplusIn(reward) = 0;
        }
        return reward;
    }

    // ---- items with a time limit

    /// <summary>Replaces double time by a candy wheel, for players with a long winning streak: double time brings them nothing.</summary>
    static GameRewardData WithWheelForDoubleTime(GameRewardData reward)
    {
        var rest = reward.Split(TimeBasedItemType.HotTime, out var time);
        return time is null ? reward
            : rest.CloneWithCombine(new() { prePlayBoosterTypes = [PrePlayBoosterType.Color], prePlayBoosterCounts = [1] });
    }

    /// <summary>Returns whether the player has so much time left that more is of no use.</summary>
    public bool HasPlentyOf(TimeBasedItemType type) => GetTimeLeft(type) >= Constants.plentyOfTimeMinute * TimeSpan.TicksPerMinute;

    /// <summary>Replaces time by energy if the player has plenty of that time, or by coins if there is plenty of energy, too.</summary>
    public GameRewardData WithoutHeapsOfTime(GameRewardData reward)
    {
        List<long> heaps = [];
        foreach (var type in Array.FindAll(reward.timeBasedItemTypes, HasPlentyOf))
        {
            reward = reward.Split(type, out var time);
            heaps.Add(time!.timeBasedItemDurationInSeconds[0]);
        }
        var asCoins = GetsCoinsForEnergy(reward);
        return heaps.Aggregate(reward, (sum, seconds) => sum.CloneWithCombine(InsteadOf(seconds, asCoins)));
    }

    public static GameRewardData InsteadOf(long seconds, bool asCoins)
    {
        var energy = (int)(seconds / 60 * Constants.surplusEnergy / Constants.surplusHeartEquivalentTimeMinute);
        return asCoins ? new() { gold = CoinsForEnergy(energy) } : new() { energy = energy };
    }

    static int CoinsForEnergy(int energy) => CoinsFor(DataManager.I.GetWorthOfEnergy(energy));
}
