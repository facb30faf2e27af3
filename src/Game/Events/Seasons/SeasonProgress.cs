namespace Fernwick;

/// Of the mission that brings the next part of the season's decoration.
public sealed class SeasonDecorationProgress : ALevelProgress
{
    public override Picture Icon => Global.SeasonManager.FindRunning<SeasonDecoration>()?.EventData.Icon ?? base.Icon;

    public override State? Of(PlayerView player) =>
        player.SeasonDataList.Find(static seasonData => Global.SeasonManager.RunningIDs.Contains(seasonData.ID)
            && seasonData.GetCurrentMissionData() is { isRewarded: false })
            is { } current ? State.Of(current.GetCurrentMissionData()) : null;

    public override bool IsIntroduced(PlayerView player) => Global.SeasonManager.FindRunning<SeasonDecoration>() is not { IsNew: true };

    public override bool IsNew(PlayerView player) => Global.SeasonManager.FindRunning<SeasonDecoration>()?.IsNewFor(player) is true;

    public override long GetEndTicks(PlayerView player) => Global.SeasonManager.FindRunning<SeasonDecoration>()?.EndTicks ?? 0;
}

/// Of the levels that open the next part of the season's picture.
public sealed class SeasonPictureProgress : ALevelProgress
{
    public override Picture Icon => Global.SeasonManager.FindRunning<SeasonPicture>()?.EventData.Icon ?? base.Icon;

    public override State? Of(PlayerView player) =>
        Global.SeasonManager.FindRunning<SeasonPicture>() is { FrameToWin: { } frame } season
            && player.GetContentEventInfo(season.ID) is { currentObjectiveCount: var wins }
            ? new(Math.Min(wins, frame.winCount), frame.winCount, Picture.Get("skills/lantern_gold")) : null;

    public override bool IsIntroduced(PlayerView player) => Global.SeasonManager.FindRunning<SeasonPicture>() is not { IsNew: true };

    public override bool IsNew(PlayerView player) => Global.SeasonManager.FindRunning<SeasonPicture>()?.IsNewFor(player) is true;

    public override long GetEndTicks(PlayerView player) => Global.SeasonManager.FindRunning<SeasonPicture>()?.EndTicks ?? 0;
}

/// Of what the player has the coins for in the gallery.
public sealed class GalleryProgress : AWaitingProgress
{
    public override Picture Icon => Find(Global.Player!)?.EventData.Icon ?? base.Icon;

    static ASeasonEvent? Find(PlayerView player) =>
        ASeasonEvent.FindForSale(player) is { } season && player.GetCoin() >= season.EventData.PartPrice ? season : null;

    protected override int Count(PlayerView player) => Find(player)?.ForSaleCount ?? 0;

    public override State? AheadOf(PlayerView player)
    {
        if (base.AheadOf(player) is not { } state || Find(player) is not { } season) return null;
        var isWhole = player.GetCoin() >= season.ForSaleCount * season.EventData.PartPrice;
        var (texts, name) = (StringDataManager.I, season.EventData.mainPopupTitleStrID);
        return state with { Words = $"<b>{texts.GetString(name)}</b>\n{texts.GetString(isWhole ? "ahead.gallery_whole" : Ahead)}" };
    }

    public override void Open() => UIGallery.Open(Find(Global.Player!));
}
