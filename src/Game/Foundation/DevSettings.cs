namespace Fernwick;

/// What those who make the game have chosen for this run of it. A build for players has nothing of it.
public sealed class DevSettings
{
    /// The tools show themselves: whoever sits before the game has asked for them.
    public bool ShowsTools { get; set; }

    /// Seconds by which the game's clock is ahead of the computer's.
    public int DateTimeOffset { get; set; }

    /// None for the system's language.
    public LanguageID LanguageID { get; set; }

    /// How the game looks, whatever season it is; 0 leaves that to the calendar.
    public int ResourceThemeID { get; set; }

    /// Says on the screen what the cloud and this computer do with each other's records.
    public bool ShowSyncToast { get; set; }

    public static DevSettings? I => GameBuild.IsRelease() ? null : World.Current.GetOrMake<DevSettings>();
}

/// Stands only where the tools show themselves.
public sealed class DevObject : Component
{
    protected override void OnCreate() => Node.Active = DevSettings.I is { ShowsTools: true };
}
