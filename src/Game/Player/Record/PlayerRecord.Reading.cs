namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// <summary>Returns the record as the rules expect it, whatever the file says:
    /// no entry of a list is missing, no level is below 1, and no balance below 0.</summary>
    internal static PlayerRecord Tidy(PlayerRecord read)
    {
        var record = Json.JsonToObject<PlayerRecord>(Json.ObjectToJson(PlaceNewerFields(read)))!;
        (record.level, record.forestLeagueScore) = (Math.Max(record.level, 1), Math.Max(record.forestLeagueScore, 0));
        (record.star, record.remainObtainedCoin, record.remainObtainedEnergy) =
            (Math.Max(record.star, 0), Math.Max(record.remainObtainedCoin, 0), Math.Max(record.remainObtainedEnergy, 0));
        foreach (var assets in (ReadOnlySpan<UserAssetData>)[record.purchasedUserAssetData, record.rewardedUserAssetData])
        {
            (assets.coin, assets.life, assets.star) = (Math.Max(assets.coin, 0), Math.Max(assets.life, 0), Math.Max(assets.star, 0));
            (assets.ticket, assets.energy) = (Math.Max(assets.ticket, 0), Math.Max(assets.energy, 0));
            TidyCounts(assets.boosterDataList);
            TidyCounts(assets.prePlayBoosterDataList);
        }
        TidyCounts(record.freeBoosterDataList);
        TidyCounts(record.freePrePlayBoosterDataList);
        TidyCounts(record.videoRewardedPrePlayBoosterDataList);
        return record;

        static void TidyCounts<T>(List<T> boosters) where T : class, IStock
        {
            foreach (var booster in boosters) booster.Count = Math.Max(booster.Count, 0);
        }
    }

    // ---- the record at the server, which a newer version of the game may have written

    /// <summary>Fields of the server's record and its parts that this version does not know, as JSON with their numbers; empty if there are none.
    /// They go back to the server with the record, so that an older game on one of the player's computers costs nothing on the others.</summary>
    [Field(2371)] public string newerFields = "";

    static readonly string _numberOfNewerFields = CloudForm.GetCloudFieldID<PlayerRecord>(nameof(newerFields));

    /// <summary>After an update, fields that this version knows now go to their places. Those of a damaged file are dropped.</summary>
    static PlayerRecord PlaceNewerFields(PlayerRecord record)
    {
        if (record.newerFields is not { Length: > 0 }) return record;
        try { return FromCloud(record.ToCloud()); }
        catch (Exception e) when (JsonInput.IsFault(e) || e is InvalidCastException)
        {
            record.newerFields = "";
            return record;
        }
    }

    internal static PlayerRecord FromCloud(Fields fields)
    {
        var record = CloudForm.MakeFromDictionaryByAttribute<PlayerRecord>(fields)!;
        var newer = FindNewer(fields, CloudForm.MakeToDictionaryByAttribute(record)!);
        record.newerFields = newer.Count == 0 ? "" : CloudJson.Write(newer);
        return record;
    }

    internal Fields ToCloud()
    {
        var fields = CloudForm.MakeToDictionaryByAttribute(this)!;
        fields.Remove(_numberOfNewerFields);
        if (newerFields is { Length: > 0 }) Add(CloudJson.ReadFields(newerFields), fields);
        return fields;
    }

    static Fields FindNewer(Fields fields, Fields known)
    {
        var newer = new Fields();
        foreach (var (id, value) in fields)
        {
            if (!known.TryGetValue(id, out var knownValue)) newer[id] = value;
            else if (value is Fields part && knownValue is Fields knownPart && FindNewer(part, knownPart) is { Count: > 0 } inner) newer[id] = inner;
        }
        return newer;
    }

    static void Add(Fields newer, Fields fields)
    {
        foreach (var (id, value) in newer)
        {
            if (value is Fields inner && fields.GetValueOrDefault(id) is Fields part) Add(inner, part);
            else fields[id] = value;
        }
    }
}
