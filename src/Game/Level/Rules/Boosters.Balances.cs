namespace Fernwick;

/// What boosters cost in this level.
public sealed partial class Boosters
{
    /// The player has bought boosters since the level began.
    public bool MadePurchase { get; private set; }

    /// Some levels give boosters away.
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
        MadePurchase = true;
        for (var i = 0; i < rewardData.boosterIDs.Length; i++)
            Manager.BoosterManager.GetBoosterInfo(rewardData.boosterIDs[i]).count += rewardData.boosterCounts[i];
    }

    /// A start that is repeated begins with what is left now: what the player's record says, less what was used and is not settled yet.
    public void RecalculateBoostersFor(InGameStartInfo startInfo)
    {
        if (Global.Player is { } player)
        {
            var used = LevelNotes.LoadUsedBoosterInfo();
            foreach (var row in DataManager.I.GetDatas<BoosterData>(DataManager.Key.BoosterData))
                Manager.BoosterManager.SetBoosterCount(row.ID, player.GetBoosterCount(row.ID) - (used.GetBoosterInfo(row.ID)?.count ?? 0));
        }
        startInfo.boosterInfos = [.. Manager.BoosterManager.BoosterInfos.Select(static info => info.Clone())];
    }
}
