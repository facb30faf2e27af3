namespace Fernwick;

/// What the player has plenty of is no present: it would only pile up.
public sealed partial class PlayerRecord
{
    /// Energy comes in large steps, as it does everywhere.
    const int EnergyStep = 5;

    bool HasPlentyOf(PrePlayBoosterType type) => GetPrePlayBoosterCount(type) >= Constants.plentyOfBoosters;
    bool HasPlentyOf(int boosterID) => GetBoosterCount(boosterID) >= Constants.plentyOfBoosters;

    /// As this player gets it, apart from what there is no room for.
    public GameRewardData AsGiven(GameRewardData reward) => WithoutHeaps(WithoutUseless(reward));

    /// Presents bring energy in its place, or coins to whom that is of no use either: as much as half of its price. What was bought, or sent to
    /// this player alone, comes as it is.
    GameRewardData WithoutHeaps(GameRewardData reward)
    {
        if (reward.ID == 0) return reward;
        reward = WithoutUnusedLives(reward);
        var rest = reward.Split(HasPlentyOf, HasPlentyOf, out var heap);
        if (heap is null || DataManager.I.IsSold(reward) || DataManager.I.IsInCalendar(reward)) return reward;
        var worth = (int)Math.Ceiling(DataManager.I.GetWorthInCoins(heap) / 2 / EnergyStep) * EnergyStep;
        return rest.CloneWithCombine(NeedsEnergy && !HasPlentyOfEnergy ? new() { energy = worth } : new() { gold = worth });
    }

    /// Letters bring energy to whom levels cost nothing for a long time, and so does room for more lives.
    GameRewardData WithoutUnusedLives(GameRewardData reward)
    {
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

    /// As much as time alone brings.
    bool HasPlentyOfEnergy => Refillable.Energy.Count(this) + Refillable.Energy.BackSince(this) >= Refillable.Energy.GetMax(this);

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
