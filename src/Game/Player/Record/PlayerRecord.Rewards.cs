namespace Fernwick;

public sealed partial class PlayerRecord
{
    static ConstData Constants => ConstDataManager.I.Data;

    /// Whether an island is being built or still to come. Otherwise energy waits for the one that the player builds once more.
    public bool HasIslandToBuild => LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion) is not { maxEpisodeID: > 0 and var last }
        || FarthestEpisodeID < last
        || Array.Exists(DataManager.I.GetDatas<EpisodeMergeGoalData>(DataManager.Key.EpisodeMergeGoalData),
            goal => goal.episodeID == mergeData.currentEpisodeID && mergeData.GetMergeBaseElementData(goal.lockedGoalElementID) is not null);

    /// Until all levels of the road are won. Those of the carnival cost tickets, and prizes bring these from then on.
    public bool NeedsLives => !IsOpenContents(ContentsOpenType.GrandCarnival) || !IsOverAllLevel(useReleaseLevel);

    /// What letters bring.
    public LevelFare FareInLetters => NeedsLives ? LevelFare.Life : LevelFare.Ticket;

    /// With tickets in place of lives that this player has no use for any more. A life on its own is one that the player has asked for, to play in
    /// the arena.
    public GameRewardData WithoutUselessLives(GameRewardData reward)
    {
        var rest = reward.Split(TimeBasedItemType.Heart, out var endless);
        if (endless is null && reward.surplusHeart == 0 || NeedsLives) return reward;
        var changed = rest.Clone();
        (changed.surplusHeart, changed.surplusTicket) = (0, reward.surplusTicket + reward.surplusHeart);
        if (endless is not null) changed.ticket += Constants.ticketsForEndlessLives;
        return changed;
    }

    /// Letters that wait already, as far as there is room among the tickets.
    public void ChangeUselessLetters()
    {
        if (surplusLifeDataList is not { Count: > 0 } lives || NeedsLives) return;
        var tickets = surplusTicketDataList ??= [];
        var count = Math.Clamp(LevelFare.Ticket.InboxMax - tickets.Count, 0, lives.Count);
        tickets.AddRange(lives[..count]);
        lives.RemoveRange(0, count);
    }

    /// What the protocol at work has paid, and as what the player gets it. Its box may open when others have changed the record again.
    internal List<(GameRewardData Reward, GameRewardData Given)> Paid { get; } = [];

    public void ApplyRewardData(GameRewardData? reward, bool isPurchased) => ApplyRewardData(reward, 1, isPurchased);

    /// Pays the reward so many times. An error ends the protocol, and so nothing is paid by halves.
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
        // Lives without room may have become time, too.
        foreach (var (item, ticks) in heaps)
        {
            if (item.ticks > ticks) Apply(InsteadOf((item.ticks - ticks) / TimeSpan.TicksPerSecond, asCoins), 1, balance, now);
            item.ticks = ticks;
        }
    }

    /// A reward of the game, as this player gets it. None when there is no such reward. A letter in it comes from who is named by the row, unless
    /// somebody else is thankful.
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
