namespace Fernwick;

public sealed partial class PlayerRecord
{
    static ConstData Constants => ConstDataManager.I.Data;

    /// <summary>True while an island can be built, now or later. Also true while an old island is built again.</summary>
    public bool HasIslandToBuild => LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion) is not { maxEpisodeID: > 0 and var last }
        || FarthestEpisodeID < last
        || Array.Exists(DataManager.I.GetDatas<EpisodeMergeGoalData>(),
            goal => goal.episodeID == mergeData.currentEpisodeID && mergeData.GetMergeBaseElementData(goal.lockedGoalElementID) is not null);

    /// <summary>True until all main levels are won. After that, rewards bring tickets for the carnival instead of lives.</summary>
    public bool NeedsLives => !IsOpenContents(ContentsOpenType.GrandCarnival) || !IsOverAllLevel(useReleaseLevel);

    /// <summary>Content of this player's letters: lives or tickets.</summary>
    public LevelFare FareInLetters => NeedsLives ? LevelFare.Life : LevelFare.Ticket;

    /// <summary>Returns the reward with tickets instead of lives that this player has no use for. Single lives (`heart`) stay: the player has asked
    /// for them, to play in the arena.</summary>
    public GameRewardData WithoutUselessLives(GameRewardData reward)
    {
        var rest = reward.Split(TimeBasedItemType.Heart, out var endless);
        if (endless is null && reward.surplusHeart == 0 || NeedsLives) return reward;
        var changed = rest.Clone();
        (changed.surplusHeart, changed.surplusTicket) = (0, reward.surplusTicket + reward.surplusHeart);
        if (endless is not null) changed.ticket += Constants.ticketsForEndlessLives;
        return changed;
    }

    /// <summary>Turns waiting letters with lives that are of no use into tickets, as far as the inbox for tickets has room.</summary>
    public void ChangeUselessLetters()
    {
        if (surplusLifeDataList is not { Count: > 0 } lives || NeedsLives) return;
        var tickets = surplusTicketDataList ??= [];
        var count = Math.Clamp(LevelFare.Ticket.InboxMax - tickets.Count, 0, lives.Count);
        tickets.AddRange(lives[..count]);
        lives.RemoveRange(0, count);
    }

    /// <summary>Rewards that the running protocol has paid, each with what the player got for it.
    /// Screens may show them after later changes.</summary>
    internal List<(GameRewardData Reward, GameRewardData Given)> Paid { get; } = [];

    public void ApplyRewardData(GameRewardData? reward, bool isPurchased) => ApplyRewardData(reward, 1, isPurchased);

    /// <summary>Pays the reward `multi` times. An error ends the protocol, so no reward is paid in part.</summary>
    public void ApplyRewardData(GameRewardData? reward, int multi, bool isPurchased)
    {
        if (reward is null)
        {
            Log.Error("Record", "ApplyRewardData error. RewardData is null");
            return;
        }
        var given = AsGiven(reward);
        var shown = this.WithRoom(given, withOlder: true);
        Paid.Add((reward, shown));
        var asCoins = GetsCoinsForEnergy(shown);
        var (balance, now) = (isPurchased ? purchasedUserAssetData : rewardedUserAssetData, GameTimeManager.UtcNow);
        var heaps = timeBasedDataList?.FindAll(item => HasPlentyOf(item.itemType)).ConvertAll(static item => (item, item.ticks)) ?? [];
        Apply(given, multi, balance, now);
        // If an item that the player had plenty of has got more time, replace this time by energy or coins. `Apply` may have added the time for lives
        // without room.
        foreach (var (item, ticks) in heaps)
        {
            if (item.ticks > ticks) Apply(InsteadOf((item.ticks - ticks) / TimeSpan.TicksPerSecond, asCoins), 1, balance, now);
            item.ticks = ticks;
        }
    }

    /// <summary>Pays a reward of the tables, and returns what the player has got; null if there is no such reward. `sender`: sender of its
    /// letters, in place of the one in the table.</summary>
    public GameRewardData? PayReward(int rewardID, string sender = "")
    {
        var reward = DataManager.I.GetRewardDataConverted(rewardID, this);
        if (reward is not null)
        {
            var promised = WithoutUselessLives(DataManager.I.GetRewardData(rewardID)!);
            if (promised.surplusSourceID == "") sender = "";
            if (sender != "") reward = reward.CloneWithCombine(new() { surplusSourceID = sender });
            var asEnergy = prizesWithoutLetters.Contains(rewardID);
            var asCoins = asEnergy ? heapsInPrizes.Exists(heap => heap.rewardID == rewardID && heap.energy)
                : GetsCoinsForEnergy(this.WithRoom(reward));
            foreach (var fare in LevelFare.All)
                fare.KeepOpened(this, fare.SurplusIn(promised) - fare.SurplusIn(reward), sender != "" ? sender : promised.surplusSourceID,
                    asEnergy, asCoins);
        }
        ApplyRewardData(reward, false);
        return reward is null ? null : Paid[^1].Given;
    }

    void Apply(GameRewardData reward, long multi, UserAssetData balance, DateTime now)
    {
        int Times(int count) => (int)Math.Clamp(multi * count, int.MinValue, int.MaxValue);

        AddCoin(balance, multi * reward.gold);
        LevelFare.Life.Add(this, balance, multi * reward.heart, reward.surplusSourceID);
        LevelFare.Ticket.Add(this, balance, multi * reward.ticket, reward.surplusSourceID);
        AddEnergy(balance, multi * reward.energy);
        LevelFare.Life.AddSurplus(this, Times(reward.surplusHeart), reward.surplusSourceID);
        LevelFare.Ticket.AddSurplus(this, Times(reward.surplusTicket), reward.surplusSourceID);

        GivePicture(reward, now);

        for (var i = 0; i < reward.prePlayBoosterTypes.Length; i++)
            balance.AddPrePlayBoosterCount(reward.prePlayBoosterTypes[i], Times(reward.prePlayBoosterCounts[i]));
        for (var i = 0; i < reward.boosterIDs.Length; i++) balance.AddBoosterCount(reward.boosterIDs[i], Times(reward.boosterCounts[i]));
        for (var i = 0; i < reward.timeBasedItemTypes.Length; i++)
            AddTimeBasedItem(now, reward.timeBasedItemTypes[i], multi * reward.timeBasedItemDurationInSeconds[i]);
        for (var i = 0; i < reward.freeBoosterIDs.Length; i++) FreeBoosters.AddCount(reward.freeBoosterIDs[i], Times(reward.freeBoosterCounts[i]));
        for (var i = 0; i < reward.freePrePlayBoosterTypes.Length; i++)
            FreePrePlayBoosters.AddCount(reward.freePrePlayBoosterTypes[i], Times(reward.freePrePlayBoosterCounts[i]));

        if (reward.videoRewardedPrePlayBoosterTypes.Length > 0) VideoBoosters.Clear();
        for (var i = 0; i < reward.videoRewardedPrePlayBoosterTypes.Length; i++)
            VideoBoosters.AddCount(reward.videoRewardedPrePlayBoosterTypes[i], Times(reward.videoRewardedPrePlayBoosterCounts[i]));
    }
}
