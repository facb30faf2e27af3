namespace Fernwick;

/// <summary>Contents that are open to the player, tutorials that are over, and purchases.</summary>
public sealed partial class PlayerRecord
{
    public class ContentsOpenData
    {
        [Field(0)] public ContentsOpenType contentsOpenType;

        /// <summary>Time at which the content opened, as `Formats.GetGeneralFormat` writes it.</summary>
        [Field(1)] public string? openDateTime;
    }

    /// <summary>An item of the shop, or a group of items, that was bought.</summary>
    public class ShopItemData
    {
        [Field(0)] public int id;

        /// <summary>ID of the purchase at the store. If the store delivers the purchase again, the game only confirms it.</summary>
        [Field(1)] public string? transactionID;

        /// <summary>True if the offer has come back, and can be bought once more.</summary>
        [Field(2)] public bool isPast;
    }

    public sealed class CustomRewardData
    {
        [Field(1)] public string lastClaimedCustomRewardVersion = "";
        [Field(2)] public List<int> unclaimedCustomRewardIDList = [];
    }

    /// <summary>Returns whether the content is open to the player. In test levels everything is open,
    /// except what follows the player's progress.</summary>
    public bool IsOpenContents(ContentsOpenType type)
    {
        if (levelGroupID != LevelGroup.ReleaseMain) return !IsLockedInNotReleasePlaying(levelGroupID, type);
        if (DataManager.I.FindContentsOpenData(type) is not { } row)
        {
            Log.Error("Record", $"Not found ContentsOpenData : {type}");
            return true;
        }
        return row.tutorialID > 0 && IsEndedTutorialID(row.tutorialID)
            || DataManager.I.IsOpenContentsLevel(level, type)
            || HasOpened(type);
    }

    /// <summary>Returns whether the content has opened with the last level.
    /// False if the player had it before, because it once opened at an earlier level.</summary>
    public bool HasJustOpened(ContentsOpenType type, int oldLevel) => !HasOpened(type)
        && DataManager.I.IsOpenContentsLevel(level, type) && !DataManager.I.IsOpenContentsLevel(oldLevel, type);

    /// <summary>Called every second: a loop needs no memory, a lambda would.</summary>
    bool HasOpened(ContentsOpenType type)
    {
        foreach (var contents in openContentsDataList) if (contents.contentsOpenType == type) return true;
        return false;
    }

    /// <summary>Notes the present time for all contents that have opened up to this level. Contents that were open before keep their time.</summary>
    public void UpdateOpenContents(int targetLevel)
    {
        var now = Formats.GetGeneralFormat(GameTimeManager.UtcNow);
        foreach (var row in DataManager.I.GetContentsOpenDataList())
        {
            if (row.openLevel > targetLevel) continue;
            if (openContentsDataList.Find(contents => contents.contentsOpenType == row.contentsOpenType) is not { } contents)
                openContentsDataList.Add(new() { contentsOpenType = row.contentsOpenType, openDateTime = now });
            else if (!Formats.TryParseGeneralTime(contents.openDateTime ?? "", out _)) contents.openDateTime = now;
        }
    }

    public bool IsEndedTutorialID(int id) => endedTutorialIDList.Contains(id);

    public bool AddEndedTutorialID(int id)
    {
        if (IsEndedTutorialID(id))
        {
            Log.Warning("Record", $"Already ended tutorial. ID : {id}");
            return false;
        }
        endedTutorialIDList.Add(id);
        return true;
    }

    public bool IsPurchasedShopItem(int ID, int groupID) =>
        purchasedShopItemDataList?.Exists(item => !item.isPast && (item.id == ID || item.id == groupID)) ?? false;

    // ---- offers that get better step by step

    public StepUpData? GetStepUpData(ContentsOpenType contentsType) => stepUpDataList.Find(offer => offer.contentsType == contentsType);

    public StepUpData SetStepUpData(ContentsOpenType contentsType, int currStepIndex, int currStepCycleCount, int currStyleID,
        long lastCheckTicks, long lastUpdatedTicks, long lastPurchasedTicks)
    {
        var offer = GetStepUpData(contentsType);
        if (offer is null) stepUpDataList.Add(offer = new() { contentsType = contentsType });
        (offer.currStepIndex, offer.currStepCycleCount, offer.currStyleID) = (currStepIndex, currStepCycleCount, currStyleID);
        (offer.lastCheckTicks, offer.lastUpdatedTicks, offer.lastPurchasedTicks) =
            (lastCheckTicks, lastUpdatedTicks, lastPurchasedTicks);
        return offer;
    }

    /// <summary>Returns whether the content is closed in test levels, because it follows a player's progress.</summary>
    public static bool IsLockedInNotReleasePlaying(int levelGroupID, ContentsOpenType contentsType) =>
        levelGroupID != LevelGroup.ReleaseMain && contentsType is ContentsOpenType.AllStarArena or ContentsOpenType.GrandCarnival;
}
