namespace Fernwick;

/// <summary>Counts the boosters that the player has for this level. The player's record is settled when the level ends.</summary>
public sealed class InGameBoosterManager
{
    List<BoosterInfo> _boosterInfoList = [];

    public List<BoosterInfo> BoosterInfos => _boosterInfoList;

    public void SetBoosterInfoList(BoosterInfo[]? boosterInfos) => _boosterInfoList = [.. (boosterInfos ?? []).Select(static info => info.Clone())];

    /// <summary>Returns the entry of the booster. Creates an empty one if there is none.</summary>
    public BoosterInfo GetBoosterInfo(int boosterID)
    {
        foreach (var info in _boosterInfoList) if (info.ID == boosterID) return info;
        var added = new BoosterInfo { ID = boosterID };
        _boosterInfoList.Add(added);
        return added;
    }

    public int GetBoosterCount(int ID) => GetBoosterInfo(ID).count;
    public int SetBoosterCount(int ID, int count) => GetBoosterInfo(ID).count = Math.Max(0, count);

    /// <summary>Takes away one booster: first a free one, then one that is free for a time, then one of the player's own.</summary>
    public BoosterInfo DecreaseBoosterCount(int ID)
    {
        var info = GetBoosterInfo(ID);
        if (info.hasFree) info.hasFree = false;
        else if (info.hasTimeBased) info.hasTimeBased = false;
        else if (info.count > 0)
        {
            info.count--;
            info.used++;
        }
        return info;
    }

    public SS_InGameBoosterManager GetSnapshot() => new() { boosterInfoList = _boosterInfoList.ConvertAll(static info => info.Clone()) };
    public void SetInfo(SS_InGameBoosterManager snapshot) => _boosterInfoList = snapshot.boosterInfoList.ConvertAll(static info => info.Clone());
}

public sealed class SS_InGameBoosterManager
{
    public List<BoosterInfo> boosterInfoList = [];
}
