namespace Fernwick;

/// What the player has plenty of is no present: it would only pile up.
public sealed partial class PlayerRecord
{
    const int CoinStep = 5;

    /// Prizes that bring coins in the place of some of their power-ups and boosters.
    [Field(2118)] public List<HeapInPrize> heapsInPrizes = [];

    /// Those that bring energy in the place of their letters.
    [Field(2117)] public List<int> prizesWithoutLetters = [];

    bool HasPlentyOf(PrePlayBoosterType type) => GetPrePlayBoosterCount(type) >= Constants.plentyOfBoosters;
    bool HasPlentyOf(int boosterID) => GetBoosterCount(boosterID) >= Constants.plentyOfBoosters;

    /// Levels cost nothing for now, or the inbox is full.
    bool HasPlentyOf(LevelFare fare) => GetTimeLeft(fare.Unlimited) > 0 || fare.Inbox(this)?.Count >= fare.InboxMax;

    /// An event lays out its prizes. What they bring is settled now: one that was shown stays the same until it is won.
    public void LayOutPrizes(IEnumerable<int> rewardIDs)
    {
        foreach (var id in rewardIDs.Distinct())
        {
            heapsInPrizes.RemoveAll(heap => heap.rewardID == id);
            prizesWithoutLetters.Remove(id);
            if (DataManager.I.GetRewardData(id) is not { } row) continue;
            var prize = WithoutUselessLives(row);
            var heap = new HeapInPrize
            {
                rewardID = id, powerUps = [.. prize.prePlayBoosterTypes.Where(HasPlentyOf)], boosterIDs = [.. prize.boosterIDs.Where(HasPlentyOf)],
            };
            if (heap.powerUps.Count + heap.boosterIDs.Count > 0) heapsInPrizes.Add(heap);
            if (LevelFare.All.Any(fare => fare.SurplusIn(prize) > 0 && HasPlentyOf(fare))) prizesWithoutLetters.Add(id);
        }
    }

    /// As this player gets it, apart from what there is no room for.
    public GameRewardData AsGiven(GameRewardData reward)
    {
        reward = WithoutUselessDoubleTime(WithoutUselessLives(reward));
        ChoosePicture(ref reward);
        if (prizesWithoutLetters.Contains(reward.ID)) reward = WithoutLetters(reward);
        if (heapsInPrizes.Find(heap => heap.rewardID == reward.ID) is not { } plenty) return reward;
        var rest = reward.Split(plenty.powerUps.Contains, plenty.boosterIDs.Contains, out var heap);
        return heap is null ? reward
            : rest.CloneWithCombine(new() { gold = (int)Math.Ceiling(DataManager.I.GetWorthInCoins(heap) / 2 / CoinStep) * CoinStep });
    }

    /// The kinds of which there was plenty when it was laid out.
    public sealed class HeapInPrize
    {
        [Field(1)] public int rewardID;
        [Field(2)] public List<PrePlayBoosterType> powerUps = [];
        [Field(3)] public List<int> boosterIDs = [];
    }

    /// Of the gallery, for the parts that the reward brings.
    partial void ChoosePicture(ref GameRewardData reward);
    partial void GivePicture(GameRewardData reward, DateTime now);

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

    // ---- things for a time

    /// It would only wait for the end of the streak. Star bombs help at once.
    GameRewardData WithoutUselessDoubleTime(GameRewardData reward)
    {
        var rest = reward.Split(TimeBasedItemType.HotTime, out var time);
        return time is null || !IsRoadDoubledByStreak ? reward : rest.CloneWithCombine(new()
        {
            timeBasedItemTypes = [TimeBasedItemType.PrePlayBoosterArea], timeBasedItemDurationInSeconds = time.timeBasedItemDurationInSeconds,
        });
    }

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
        new() { energy = (int)(seconds / 60 * Constants.surplusEnergy / Constants.surplusHeartEquivalentTimeMinute) };
}
