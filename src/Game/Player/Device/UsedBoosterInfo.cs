namespace Fernwick;

/// <summary>Boosters that were used and are still in the player's record.
/// Saved at once, so that they are paid for even if the game is killed.</summary>
public sealed class UsedBoosterInfo
{
    public List<BoosterInfo> boosterInfoList = [];
    public List<PrePlayBoosterInfo> unusedPrePlayBoosterInfoList = [];

    public BoosterInfo? GetBoosterInfo(int boosterID) => boosterInfoList.Find(info => info.ID == boosterID);

    public void AddUsedBoosterCount(int boosterID, int boosterCount, bool free, bool timeBased)
    {
        var info = GetBoosterInfo(boosterID);
        if (info is null) boosterInfoList.Add(info = new() { ID = boosterID });
        info.count += boosterCount;
        info.free |= free;
        info.timeBased |= timeBased;
    }

    public int GetUnusedPrePlayBoosterCount(PrePlayBoosterType type) =>
        unusedPrePlayBoosterInfoList.Find(entry => entry.prePlayBoosterType == type)?.count ?? 0;

    public void AddUnusedPrePlayBoosterCount(PrePlayBoosterType type, int count)
    {
        var info = unusedPrePlayBoosterInfoList.Find(entry => entry.prePlayBoosterType == type);
        if (info is null) unusedPrePlayBoosterInfoList.Add(info = new() { prePlayBoosterType = type });
        info.count += count;
    }

    public sealed class BoosterInfo
    {
        public int ID;
        public int count;
        public bool free;
        public bool timeBased;
    }

    public sealed class PrePlayBoosterInfo
    {
        public PrePlayBoosterType prePlayBoosterType;
        public int count;
    }
}
