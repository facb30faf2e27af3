global using Fields = System.Collections.Generic.Dictionary<string, object?>;
using Fernwick;

namespace Game.Tests;

/// <summary>A world in which rules run: constants that a test may change, and a clock that stands until it is moved.</summary>
sealed partial class RuleWorld : IDisposable
{
    readonly World _world;
    readonly MovedClock _clock = new(RichRecord.Now);

    public ConstData Constants { get; private set; } = new()
    {
        heartMax = 5,
        ticketMax = 3,
        energyMax = 100,
        surplusHeartMax = 1,
        surplusTicketMax = 1,
        surplusHeartEquivalentTimeMinute = 30,
        plentyOfTimeMinute = 60,
        plentyOfEnergy = 300,
        surplusEnergy = 10,
        mergeEnergyShopRewardID = 301,
        mergeEnergyShopPurchaseCoinCosts = [100],
        surplusTicketEquivalentTimeMinute = 10,
    };

    public DateTime Now { get => _clock.Now; set => _clock.Now = value; }

    /// <summary>Time zone of the player.</summary>
    public TimeZoneInfo Zone { get => _clock.Zone; set => _clock.Zone = value; }

    public RuleWorld(ulong seed = 1)
    {
        _world = new(seed);
        _world.Set<TimeProvider>(_clock);
        ConstDataManager.I = new(Constants);
        StringDataManager.Init(LanguageID.English);
        DataManager.I = new();
    }

    /// <summary>Sets the rows of a table. Each table that the tested rules read must be set, but may be empty.</summary>
    public RuleWorld With<T>(params T[] rows) where T : AData
    {
        DataManager.I.SetTable(Enum.Parse<DataManager.Key>(typeof(T).Name), rows);
        return this;
    }

    /// <summary>Connects to a cloud that answers without a network.</summary>
    public void Connect() => _ = new CloudLink(new LocalCloud("me", new(["Bramble", "Hazel3", "Fern"], 120), () => Now, ""));

    public void Dispose() => _world.Dispose();
}
