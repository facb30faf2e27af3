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
        var record = RichRecord.Make(seed);
        using var world = new RuleWorld().WithPlayer(record);
        GameApp.Prepare(World.Current);
        Template.Get("UI/Prefab/UIManager").Instantiate(World.Current);
        using var errors = new Errors();
        var (random, protocols) = (new Random(seed), FindProtocols());
        for (var i = 0; i < 1500; i++)
        {
            var (id, request) = protocols[random.Next(protocols.Length)];
            world.Now = world.Now.AddMinutes(random.Next(300));
            errors.Messages.Clear();
            var asked = MakeRequest(request, random);
            var response = world.Ask<AResponseParam>(id, asked);
            var story = $"{i}: {id} {Common.ObjectToJson(asked)}\n{string.Join('\n', errors.Messages)}";

            Assert.True(response is not ResponseParam_Empty, story);
            var stored = RuleWorld.Record;
            foreach (var balance in new[] { stored.purchasedUserAssetData, stored.rewardedUserAssetData })
            {
                Assert.True(Math.Min(Math.Min(balance.coin, balance.life), Math.Min(Math.Min(balance.ticket, balance.energy), balance.star)) >= 0, story);
                Assert.True(balance.boosterDataList.TrueForAll(static booster => booster.count >= 0) && balance.prePlayBoosterDataList.TrueForAll(static booster => booster.count >= 0), story);
            }
            Assert.True(stored.star >= 0 && stored.remainObtainedCoin >= 0 && stored.remainObtainedEnergy >= 0, story);
            Assert.Equal((false, 0), (ProtocolManager.I.IsRunning, TopDimmer.I.GetDimmerCount()));

            if (i % 20 != 0) continue;
            var json = Common.ObjectToJson(stored);
            Assert.True(json == Common.ObjectToJson(Common.JsonToObject<ServerUserData>(json)), story);
        }
    }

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
