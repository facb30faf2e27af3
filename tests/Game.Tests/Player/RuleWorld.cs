global using Fields = System.Collections.Generic.Dictionary<string, object?>;
using Fernwick;

namespace Game.Tests;

/// A world in which rules run: constants that a test may change, and a clock that stands until it is moved.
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

    /// Time zone of the player.
    public TimeZoneInfo Zone { get => _clock.Zone; set => _clock.Zone = value; }

    public RuleWorld(ulong seed = 1)
    {
        _world = new(seed);
        _world.Set<TimeProvider>(_clock);
        ConstDataManager.I = new(Constants);
        StringDataManager.Init(LanguageID.English);
        DataManager.I = new();
    }

    /// Sets the rows of a table. Each table that the tested rules read must be set, but may be empty.
    public RuleWorld With<T>(params T[] rows) where T : AData
    {
        DataManager.I.SetTable(Enum.Parse<DataManager.Key>(typeof(T).Name), rows);
        return this;
    }

    /// Connects to a cloud that answers without a network.
    public void Connect() => _ = new CloudLink(new LocalCloud("me", new(["Bramble", "Hazel3", "Fern"], 120), () => Now, ""));

    public void Dispose() => _world.Dispose();
}
