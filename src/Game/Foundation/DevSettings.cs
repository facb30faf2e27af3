namespace Fernwick;

/// <summary>Settings of developers for this run of the game. Builds for players have none.</summary>
public sealed class DevSettings
{
    /// <summary>True once somebody has asked for the developers' tools.</summary>
    public bool ShowsTools { get; set; }

    /// <summary>Seconds by which the game's clock is ahead of the computer's.</summary>
    public int DateTimeOffset { get; set; }

    /// <summary>`None` for the system's language.</summary>
    public LanguageID LanguageID { get; set; }

    /// <summary>Theme of the game's look; 0 leaves it to the calendar.</summary>
    public int ResourceThemeID { get; set; }

    /// <summary>True to show a message whenever the player's record was compared with the one at the server.</summary>
    public bool ShowSyncToast { get; set; }

    public static DevSettings? I => GameBuild.IsRelease() ? null : World.Current.GetOrMake<DevSettings>();
}

/// <summary>Shows its node only while the developers' tools are shown.</summary>
public sealed class DevObject : Component
{
    protected override void OnCreate() => Node.Active = DevSettings.I is { ShowsTools: true };
}
