namespace Fernwick;

/// <summary>A day of the week.</summary>
public sealed class WeekdayData : AData
{
    public DayType ID;

    /// <summary>ID of a reward that no rule reads. Developers can get it in the console, by "receiveReward".</summary>
    [Dependency(DataManager.Key.GameRewardData)] public int hotTimeReward;

    public override DataID GetID() => ID;
}

public sealed class GameRewardData : ASingleIDData_Int
{
    public int gold;
    public int heart;

    /// <summary>Lives that come as letters into the inbox, even if the player has all lives.</summary>
    public int surplusHeart;
    public int ticket;
    public int surplusTicket;

    /// <summary>Text that names the sender of the letters with `surplusHeart` and `surplusTicket`.</summary>
    [StringDataID] public string surplusSourceID = "";
    public int energy;

    /// <summary>Number of parts of a picture for the gallery. The game sets `pictureID` for the player who gets the reward.</summary>
    public int pictureParts;
    [Dependency(DataManager.Key.ContentsEventData, NoneValue = 0)] public int pictureID;

    /// <summary>Number of parts of the picture `pictureID` that the player has once these are added.</summary>
    public int picturePart;
    [ArrayGroup(1)] public PrePlayBoosterType[] prePlayBoosterTypes = [];
    [ArrayGroup(1)] public int[] prePlayBoosterCounts = [];
    [ArrayGroup(2)] [Dependency(DataManager.Key.BoosterData)] public int[] boosterIDs = [];
    [ArrayGroup(2)] public int[] boosterCounts = [];
    [ArrayGroup(3)] public TimeBasedItemType[] timeBasedItemTypes = [];
    [ArrayGroup(3)] public int[] timeBasedItemDurationInSeconds = [];
    [ArrayGroup(4)] public PrePlayBoosterType[] freePrePlayBoosterTypes = [];
    [ArrayGroup(4)] public int[] freePrePlayBoosterCounts = [];
    [ArrayGroup(5)] [Dependency(DataManager.Key.BoosterData)] public int[] freeBoosterIDs = [];
    [ArrayGroup(5)] public int[] freeBoosterCounts = [];
    [ArrayGroup(6)] public PrePlayBoosterType[] videoRewardedPrePlayBoosterTypes = [];
    [ArrayGroup(6)] public int[] videoRewardedPrePlayBoosterCounts = [];

    /// <summary>True if the player must not get only coins: the energy in the reward becomes coins only if there are other things, too.</summary>
    public bool neverCoinsAlone;

    /// <summary>True if the player must get power-ups and boosters: kinds that the player has plenty of are
    /// replaced by scarce ones, not by coins.</summary>
    public bool keepsThings;

    /// <summary>True if the reward contains more than coins and energy.</summary>
    public bool HasThings => heart + surplusHeart + ticket + surplusTicket + pictureParts > 0
        || prePlayBoosterTypes.Length + boosterIDs.Length + timeBasedItemTypes.Length > 0
        || freePrePlayBoosterTypes.Length + freeBoosterIDs.Length + videoRewardedPrePlayBoosterTypes.Length > 0;

    /// <summary>The copy shares the arrays, which nobody changes.</summary>
    public GameRewardData Clone() => (GameRewardData)MemberwiseClone();

    /// <summary>Returns the reward without the items of this type. `part` gets those alone, or null if there are none.</summary>
    public GameRewardData Split(TimeBasedItemType type, out GameRewardData? part)
    {
        part = Array.IndexOf(timeBasedItemTypes, type) < 0 ? null : new();
        if (part is null) return this;
        var rest = Clone();
        Split(ref rest.timeBasedItemTypes, ref rest.timeBasedItemDurationInSeconds, each => each == type,
            out part.timeBasedItemTypes, out part.timeBasedItemDurationInSeconds);
        return rest;
    }

    /// <summary>Returns the reward without these power-ups and boosters. `part` gets those alone, or null if there are none.</summary>
    public GameRewardData Split(Func<PrePlayBoosterType, bool> isPowerUp, Func<int, bool> isBooster, out GameRewardData? part)
    {
        part = Array.Exists(prePlayBoosterTypes, type => isPowerUp(type)) || Array.Exists(boosterIDs, id => isBooster(id)) ? new() : null;
        if (part is null) return this;
        var rest = Clone();
        Split(ref rest.prePlayBoosterTypes, ref rest.prePlayBoosterCounts, isPowerUp, out part.prePlayBoosterTypes, out part.prePlayBoosterCounts);
        Split(ref rest.boosterIDs, ref rest.boosterCounts, isBooster, out part.boosterIDs, out part.boosterCounts);
        return rest;
    }

    static void Split<T>(ref T[] keys, ref int[] amounts, Func<T, bool> isPart, out T[] partKeys, out int[] partAmounts)
    {
        var parts = keys.Zip(amounts).ToLookup(entry => isPart(entry.First));
        (partKeys, partAmounts) = ([.. parts[true].Select(static entry => entry.First)], [.. parts[true].Select(static entry => entry.Second)]);
        (keys, amounts) = ([.. parts[false].Select(static entry => entry.First)], [.. parts[false].Select(static entry => entry.Second)]);
    }

    /// <summary>Adds everything that is in the other reward.</summary>
    public void Combine(GameRewardData other)
    {
        gold += other.gold;
        heart += other.heart;
        surplusHeart += other.surplusHeart;
        ticket += other.ticket;
        surplusTicket += other.surplusTicket;
        if (other.surplusSourceID != "") surplusSourceID = other.surplusSourceID;
        energy += other.energy;
        pictureParts += other.pictureParts;
        if (other.pictureID != 0) (pictureID, picturePart) = (other.pictureID, other.picturePart);
        Combine(ref prePlayBoosterTypes, ref prePlayBoosterCounts, other.prePlayBoosterTypes, other.prePlayBoosterCounts);
        Combine(ref boosterIDs, ref boosterCounts, other.boosterIDs, other.boosterCounts);
        Combine(ref timeBasedItemTypes, ref timeBasedItemDurationInSeconds, other.timeBasedItemTypes, other.timeBasedItemDurationInSeconds);
        Combine(ref freePrePlayBoosterTypes, ref freePrePlayBoosterCounts, other.freePrePlayBoosterTypes, other.freePrePlayBoosterCounts);
        Combine(ref freeBoosterIDs, ref freeBoosterCounts, other.freeBoosterIDs, other.freeBoosterCounts);
        Combine(ref videoRewardedPrePlayBoosterTypes, ref videoRewardedPrePlayBoosterCounts, other.videoRewardedPrePlayBoosterTypes,
            other.videoRewardedPrePlayBoosterCounts);
    }

    public GameRewardData CloneWithCombine(GameRewardData other)
    {
        var sum = Clone();
        sum.Combine(other);
        return sum;
    }

    /// <summary>Returns the sum of several rewards. The sum has no ID,
    /// so it ignores contents that `PlayerRecord.LayOutPrizes` has settled for a single reward.</summary>
    public static GameRewardData SumOf(IEnumerable<GameRewardData?> rewards)
    {
        var sum = new GameRewardData();
        foreach (var reward in rewards) if (reward is not null) sum.Combine(reward);
        return sum;
    }

    internal void AddTimeBasedItem(TimeBasedItemType type, int seconds) =>
        Combine(ref timeBasedItemTypes, ref timeBasedItemDurationInSeconds, [type], [seconds]);

    static void Combine<T>(ref T[] keys, ref int[] amounts, T[] otherKeys, int[] otherAmounts)
    {
        List<T> newKeys = [.. keys];
        List<int> newAmounts = [.. amounts];
        for (var i = 0; i < otherKeys.Length; i++)
        {
            var index = newKeys.IndexOf(otherKeys[i]);
            if (index >= 0)
            {
                newAmounts[index] += otherAmounts[i];
                continue;
            }
            newKeys.Add(otherKeys[i]);
            newAmounts.Add(otherAmounts[i]);
        }
        (keys, amounts) = ([.. newKeys], [.. newAmounts]);
    }

    public List<(CurrencyType type, int count)> GetCurrencyList()
    {
        var list = new List<(CurrencyType, int)>();
        if (gold > 0) list.Add((CurrencyType.Coin, gold));
        if (heart > 0 || surplusHeart > 0) list.Add((CurrencyType.Life, heart + surplusHeart));
        if (ticket > 0 || surplusTicket > 0) list.Add((CurrencyType.Ticket, ticket + surplusTicket));
        if (energy > 0) list.Add((CurrencyType.Energy, energy));
        return list;
    }
}

/// <summary>The reward for reaching a milestone. Its ID is the level that has to be won.</summary>
public sealed class LevelMilestoneRewardData : ASingleIDData_Int
{
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;
}

/// <summary>A reward for a new version of the game, for players who have reached `level`.</summary>
public sealed class CustomRewardData : ASingleIDData_Int
{
    public int level;
    public string version = "";
    [Dependency(DataManager.Key.GameRewardData)] public int[] rewardIDs = [];

    public override string CustomValidation(DataManager dataManager)
    {
        if (version == "") return "version is Null.";
        var isVersion = version.Length == 5 && version[1] == '.' && version[3] == '.' && char.IsAsciiDigit(version[0])
            && char.IsAsciiDigit(version[2]) && char.IsAsciiDigit(version[4]);
        return isVersion ? "" : $"This {version} does not fit the format.";
    }
}
