using System.Collections;
using System.Reflection;
using Fernwick;

namespace Game.Tests;

public sealed class RandomProtocolTests
{
    /// Whatever is asked in whatever order: no balance is negative, the record can be stored, and nothing keeps the player from going on.
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void No_request_harms_the_record(int seed)
    {
        using var world = new RuleWorld().WithPlayer(RichRecord.Make(seed));
        GameApp.Prepare(World.Current);
        Template.Get("UI/Prefab/UIManager").Instantiate(World.Current);
        using var errors = new Errors();
        var (random, protocols) = (new Random(seed), FindProtocols());
        for (var i = 0; i < 1500; i++)
        {
            var (id, type) = protocols[random.Next(protocols.Length)];
            world.Now = world.Now.AddMinutes(random.Next(300));
            errors.Messages.Clear();
            var request = MakeRequest(type, random);
            var response = world.Ask<AResponseParam>(id, request);
            if (FindFault(response, i % 20 == 0) is not { } fault) continue;
            Assert.Fail($"{fault} after request {i}, {id} {string.Join(", ", type.GetFields().Select(field => $"{field.Name} {field.GetValue(request)}"))}\n{string.Join('\n', errors.Messages)}");
        }
    }

    static string? FindFault(AResponseParam response, bool isThorough)
    {
        var record = RuleWorld.Record;
        if (response is ResponseParam_Empty) return "Error";
        if (ProtocolManager.I.IsRunning || TopDimmer.I.GetDimmerCount() > 0) return "Still running";
        if (record.star < 0 || record.remainObtainedCoin < 0 || record.remainObtainedEnergy < 0 || IsOverdrawn(record.purchasedUserAssetData) || IsOverdrawn(record.rewardedUserAssetData)) return "Negative balance";
        if (!isThorough) return null;
        var json = Common.ObjectToJson(record);
        return json == Common.ObjectToJson(Common.JsonToObject<ServerUserData>(json)) ? null : "Another record was read";
    }

    static bool IsOverdrawn(ServerUserData.UserAssetData balance) =>
        balance.coin < 0 || balance.life < 0 || balance.ticket < 0 || balance.energy < 0 || balance.star < 0
        || balance.boosterDataList.Exists(static booster => booster.count < 0) || balance.prePlayBoosterDataList.Exists(static booster => booster.count < 0);

    static (ProtocolID, Type)[] FindProtocols() => [.. from type in typeof(AProtocol).Assembly.GetTypes()
        where type.IsSubclassOf(typeof(AProtocol)) && !type.IsAbstract && typeof(ProtocolID).IsEnumDefined(((AProtocol)Activator.CreateInstance(type)!).ProtocolID)
        select (((AProtocol)Activator.CreateInstance(type)!).ProtocolID, FindRequest(type))];

    static Type FindRequest(Type? protocol)
    {
        for (; protocol is not null; protocol = protocol.BaseType) if (protocol.GetNestedType("RequestParam") is { } type) return type;
        return typeof(ARequestParam);
    }

    /// Lists that belong together have one length.
    static ARequestParam MakeRequest(Type type, Random random)
    {
        var (request, length) = ((ARequestParam)Activator.CreateInstance(type)!, random.Next(4));
        foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Instance)) field.SetValue(request, MakeValue(field.FieldType, random, length));
        return request;
    }

    static object? MakeValue(Type type, Random random, int length)
    {
        if (type.IsArray)
        {
            var list = Array.CreateInstance(type.GetElementType()!, length);
            for (var i = 0; i < length; i++) list.SetValue(MakeValue(type.GetElementType()!, random, 0), i);
            return list;
        }
        if (type.IsAssignableTo(typeof(IList)))
        {
            var list = (IList)Activator.CreateInstance(type)!;
            for (var i = 0; i < length; i++) list.Add(MakeValue(type.GetGenericArguments()[0], random, 0));
            return list;
        }
        if (type.IsEnum) return Enum.GetValues(type).GetValue(random.Next(Enum.GetValues(type).Length));
        if (type == typeof(bool)) return random.Next(2) == 0;
        if (type == typeof(int)) return random.Next(10) == 0 ? random.Next(1000) : random.Next(5);
        if (type == typeof(uint)) return (uint)random.Next(30);
        if (type == typeof(long)) return RichRecord.Now.AddMinutes(random.Next(-5000, 5000)).Ticks;
        if (type == typeof(string)) return $"{random.Next(100)}";
        if (type == typeof(DateTime)) return RichRecord.Now.AddMinutes(random.Next(-5000, 5000));
        return Activator.CreateInstance(type);
    }
}
