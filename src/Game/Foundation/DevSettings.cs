namespace Fernwick;

/// Settings of developers for this run of the game. Builds for players have none.
public sealed class DevSettings
{
    /// True once somebody has asked for the developers' tools.
    public bool ShowsTools { get; set; }

    /// Seconds by which the game's clock is ahead of the computer's.
    public int DateTimeOffset { get; set; }

    /// `None` for the system's language.
    public LanguageID LanguageID { get; set; }

    /// Theme of the game's look; 0 leaves it to the calendar.
    public int ResourceThemeID { get; set; }

    /// True to show a message whenever the player's record was compared with the one at the server.
    public bool ShowSyncToast { get; set; }

    public static DevSettings? I => GameBuild.IsRelease() ? null : World.Current.GetOrMake<DevSettings>();
}

/// Shows its node only while the developers' tools are shown.
public sealed class DevObject : Component
{
    protected override void OnCreate() => Node.Active = DevSettings.I is { ShowsTools: true };
}
