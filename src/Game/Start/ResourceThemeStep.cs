namespace Fernwick;

/// A new season: the game begins again in its dress, so that nothing of the old one stays behind, and shows it once.
public sealed class ResourceThemeStep : ALobbyStep
{
    /// Until then the fair itself is news enough.
    const int FirstLevel = 8;

    public override IEnumerator<Wait> Process()
    {
        var season = ThemeResManager.FindEvent();
        if ((season?.resourceThemeID ?? ThemeResManager.THEMEID_DEFAULT) != ThemeResManager.I.ResourceThemeID)
        {
            Global.I.RestartApplication();
            yield break;
        }
        const string Key = LocalSaveManager.Key.RESOURCETHEMESHOWINFO;
        if (season is null || Global.Player is not { Level: >= FirstLevel }
            || LocalSaveManager.I.GetObject<UserResourceThemeShowInfo>(Key)?.lastShowResourceThemeEventID == season.ID) yield break;
        LocalSaveManager.I.SetObject(Key,
            new UserResourceThemeShowInfo { lastShowResourceThemeEventID = season.ID, lastShowTimeTicks = GameTimeManager.UtcNow.Ticks });
        yield return Wait.For(Show(PopupID.ResourceThemeShow, season.resourceThemeID));
    }
}

/// The season whose dress was shown last.
public sealed class UserResourceThemeShowInfo
{
    public int lastShowResourceThemeEventID;
    public long lastShowTimeTicks;
}
