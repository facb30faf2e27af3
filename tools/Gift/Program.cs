using Fernwick;

// Sends a gift of the support to a player: dotnet run --project tools/Gift -- http://192.168.1.5:5040 PLAYER coins=500 lives=2 booster1=3
// PLAYER is the ID that the game shows under "About". FERNWICK_SUPPORT_KEY is the server's SupportKey.

if (args is not [var server, var player, _, ..] || Environment.GetEnvironmentVariable("FERNWICK_SUPPORT_KEY") is not { Length: > 0 } key)
{
    var isAsked = args is ["--help"];
    (isAsked ? Console.Out : Console.Error).WriteLine("""
        FERNWICK_SUPPORT_KEY=... Gift SERVER PLAYER GIFT=COUNT ...
        GIFT is coins, lives, tickets, energy, booster1 to booster4, line, area or color.
        """);
    return isAsked ? 0 : 2;
}

if (!Uri.TryCreate(server, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
{
    Console.Error.WriteLine($"\"{server}\" is no address, such as http://192.168.1.5:5040.");
    return 2;
}
var gift = new PlayerRecord.CSRewardData();
foreach (var part in args[2..])
{
    if (part.Split('=') is not [var name, var text] || !int.TryParse(text, out var count) || count < 1 || !Add(name, count))
    {
        Console.Error.WriteLine($"\"{part}\" is no gift.");
        return 2;
    }
}

try
{
    using var cloud = new RemoteCloud(address, "", static _ => { });
    await cloud.Give(RecordImport.ReadPlayerID(player), key, CloudForm.MakeToDictionaryByAttribute(gift)!);
    Console.WriteLine("It waits for the player in the fair.");
    return 0;
}
catch (HttpRequestException e)
{
    Console.Error.WriteLine((int?)e.StatusCode switch
    {
        403 => "The server doesn't know this key.",
        404 => "No account has this player.",
        _ => e.Message,
    });
    return 1;
}

bool Add(string name, int count)
{
    switch (name)
    {
        case "coins": gift.coin = count; break;
        case "lives": gift.life = count; break;
        case "tickets": gift.ticket = count; break;
        case "energy": gift.energy = count; break;
        case "booster1" or "booster2" or "booster3" or "booster4":
            gift.boosterDataList.Add(new() { ID = name[^1] - '0', count = count });
            break;
        default:
            if (!Enum.TryParse<PrePlayBoosterType>(name, ignoreCase: true, out var type) || type == default) return false;
            gift.prePlayBoosterDataList.Add(new() { boosterType = type, count = count });
            break;
    }
    return true;
}
