namespace Fernwick;

public partial class Global
{
    /// <summary>Connects the game to its cloud. When the game begins again with the title, it keeps the connection.</summary>
    public void Connect()
    {
        var cloud = CloudLink.I ?? Open();
        cloud.HandOver = IAPManager.GiveAllPaid;
        cloud.Initialize(this);
        (Analytics.I ?? new()).Initialize(this);
    }

    static CloudLink Open()
    {
        if (World.Current.Find<ServerAddress>() is { } server) return CloudLink.Connect(server.Value);
        var names = DataManager.I.GetMultiPlayFakeUserDataList().ConvertAll(static row => row.nickName);
        var lastLevel = LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion)?.maxLevel ?? 1;
        // Find the clock now: the invented players use it on other threads, where `World.Current` is missing.
        var (clock, dev) = (World.Current.Find<TimeProvider>() ?? TimeProvider.System, DevSettings.I);
        DateTime Now() => clock.GetUtcNow().UtcDateTime.AddSeconds(dev?.DateTimeOffset ?? 0);
        var folder = Path.Combine(World.Current.Find<KeyValueStore>()?.Folder ?? "", LogScheduler.SentDirectory);
        var countries = DataManager.I.GetDatas<CountrySettingData>()
            .Where(static row => row.useCountryRanking).Select(static row => row.country);
        var crowd = new Crowd(names, lastLevel) { Places = new(countries) };
        return new(new LocalCloud(PlatformData.GetDeviceUniqueIdentifier(), crowd, Now, folder));
    }
}

/// <summary>Address of the server. Without one, `LocalCloud` answers with invented players.</summary>
public sealed record ServerAddress(Uri Value);
