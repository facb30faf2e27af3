namespace Fernwick;

/// <summary>Counts the boosters in this level: used, bought and free ones.</summary>
public sealed partial class Boosters
{
    /// <summary>True if the player has bought boosters since the level began.</summary>
    public bool MadePurchase { get; private set; }

    /// <summary>Returns the boosters that are free and unlimited in this level.</summary>
    public int[] GetInfiniteBoosterIDs() => Logic.Difficulty.SequenceData?.infiniteBoosterIDs ?? [];
    public bool IsInfiniteBooster(int boosterID) => Array.IndexOf(GetInfiniteBoosterIDs(), boosterID) >= 0;

    public void ConsumeBooster(int boosterID)
    {
        if (IsInfiniteBooster(boosterID)) return;
        var before = Manager.BoosterManager.GetBoosterInfo(boosterID).Clone();
        var after = Manager.BoosterManager.DecreaseBoosterCount(boosterID);
        var (used, free, timeBased) = (before.count - after.count, before.hasFree && !after.hasFree, before.hasTimeBased && !after.hasTimeBased);
        if (!Manager.StartInfo.saveResult || used == 0 && !free && !timeBased) return;
        var record = LevelNotes.LoadUsedBoosterInfo();
        record.AddUsedBoosterCount(boosterID, used, free, timeBased);
        LevelNotes.SaveUsedBoosterInfo(record);
        Manager.NotePlayed();
    }

    public void AddPurchasedBooster(GameRewardData rewardData)
    {
        MadePurchase |= rewardData.boosterIDs.Length > 0;
        AddBooster(rewardData);
        for (var id = BoosterIDs.Dart; id <= BoosterIDs.Fortune; id++)
            if (rewardData.timeBasedItemTypes.Contains(BoosterIDs.BoosterIDToTimeBasedItemType(id))) Activate(id);
    }

    /// <summary>Adds a booster that is free for a time: one in each level, and no second one if the player gets more time during the level.</summary>
    void Activate(int boosterID)
    {
        var (level, type) = (Manager.StartInfo, BoosterIDs.BoosterIDToTimeBasedItemType(boosterID));
        if (level.activatedTimeBasedTypes?.Contains(type) is true) return;
        level.activatedTimeBasedTypes = [.. level.activatedTimeBasedTypes ?? [], type];
        Manager.BoosterManager.GetBoosterInfo(boosterID).hasTimeBased = true;
    }

    public void AddBooster(GameRewardData rewardData)
    {
        for (var i = 0; i < rewardData.boosterIDs.Length; i++)
            Manager.BoosterManager.GetBoosterInfo(rewardData.boosterIDs[i]).count += rewardData.boosterCounts[i];
        foreach (var id in rewardData.freeBoosterIDs) Manager.BoosterManager.GetBoosterInfo(id).hasFree = true;
    }

    /// <summary>Called when a level starts again or goes on after a break. Sets the counts to those of the player's record, minus the boosters that
    /// were used but not settled yet. Boosters that were free at the start stay free, unless they were used.</summary>
    public static void RecalculateBoosters(IEnumerable<BoosterInfo> boosters)
    {
        if (Global.Player is not { } player) return;
        var unsettled = LevelNotes.LoadUsedBoosterInfo();
        foreach (var booster in boosters)
        {
            var used = unsettled.GetBoosterInfo(booster.ID) ?? new();
            booster.count = Math.Max(0, player.GetBoosterCount(booster.ID) - used.count);
            booster.hasFree &= !used.free;
            booster.hasTimeBased &= !used.timeBased;
        }
    }
}
