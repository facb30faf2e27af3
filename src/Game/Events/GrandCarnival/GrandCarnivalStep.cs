namespace Fernwick;

/// <summary>Shows new wagons once, and pays the player for a level that was won there.</summary>
public sealed class GrandCarnivalStep : ALobbyStep
{
    /// <summary>True if the player comes from a level of the carnival, and the wagons open first. False on the way to the merge board, and on the way
    /// to a next level that can begin at once (`MayGoOn`).</summary>
    public static bool LeadsBack => Global.Player is { } player && GrandCarnivalRules.IsGrandCarnivalPlaying(player)
        && Global.Notes!.lastPlayedLevelCategoryID == LevelCategory.GrandCarnival
        && !(Global.TemporaryInfoManager.wayOn is WayOn.MergeBoard
            || Global.TemporaryInfoManager.wayOn == WayOn.Level && GrandCarnivalRules.MayGoOn(player));

    public override IEnumerator<Wait> Prepare()
    {
        if (Global.Player is { } player && GrandCarnivalRules.IsGrandCarnivalPlaying(player)
            && GrandCarnivalRules.IsGrandCarnivalOver(player.GrandCarnivalPlayData!))
            yield return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.RefreshGrandCarnival, new Protocol_RefreshGrandCarnival.RequestParam());
    }

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (!GrandCarnivalRules.IsGrandCarnivalPlaying(player)) yield break;
        if (Visit.Coming == Coming.Next && GrandCarnivalRules.MayGoOn(player))
            yield return HandOver(static () => ProtocolManager.I.Ask<AResponseParam>(ProtocolID.ClearGrandCarnivalLevel,
                new Protocol_ClearGrandCarnivalLevel.RequestParam()));
        else if (GrandCarnivalRules.HasWonLevel(player)) yield return new(AnnouncementKind.Result, static () => Show(PopupID.GrandCarnival));
        else if (Global.Notes!.ShowRefreshGrandCarnival(player.GrandCarnivalPlayData!.UID))
            yield return Introduce(Opens, static () => Show(PopupID.GrandCarnival), World.Root.Find<UIGrandCarnivalIcon>());
    }
}
