namespace Fernwick;

/// <summary>The player's progress with the mission for the next part of the season's decoration.</summary>
public sealed class SeasonDecorationProgress : ALevelProgress
{
    public override Picture Icon => Global.SeasonManager.FindRunning<SeasonDecoration>()?.EventData.Icon ?? base.Icon;

    public override State? Of(PlayerView player) =>
        player.SeasonDataList.Find(static seasonData => Global.SeasonManager.RunningIDs.Contains(seasonData.ID)
            && seasonData.GetCurrentMissionData() is { isRewarded: false })
            is { } current ? State.Of(current.GetCurrentMissionData()) : null;

    public override bool IsIntroduced(PlayerView player) =>
        IsKnown(SeasonStartStep.Decorating) || Global.SeasonManager.FindRunning<SeasonDecoration>() is not { IsNew: true };

    public override bool IsNew(PlayerView player) => Global.SeasonManager.FindRunning<SeasonDecoration>()?.IsNewFor(player) is true;

    public override long GetEndTicks(PlayerView player) => Global.SeasonManager.FindRunning<SeasonDecoration>()?.EndTicks ?? 0;
}

/// <summary>The player's progress with the next part of the season's picture, which won levels open.</summary>
public sealed class SeasonPictureProgress : ALevelProgress
{
    public override Picture Icon => Global.SeasonManager.FindRunning<SeasonPicture>()?.EventData.Icon ?? base.Icon;

    public override State? Of(PlayerView player) =>
        Global.SeasonManager.FindRunning<SeasonPicture>() is { FrameToWin: { } frame } season
            && season.GetRun(player) is { currentObjectiveCount: var wins }
            ? new(Math.Min(wins, frame.winCount), frame.winCount, Picture.Get("skills/lantern_gold")) : null;

    public override bool IsIntroduced(PlayerView player) =>
        IsKnown(ContentsOpenType.SeasonPackage) || Global.SeasonManager.FindRunning<SeasonPicture>() is not { IsNew: true };

    public override bool IsNew(PlayerView player) => Global.SeasonManager.FindRunning<SeasonPicture>()?.IsNewFor(player) is true;

    public override long GetEndTicks(PlayerView player) => Global.SeasonManager.FindRunning<SeasonPicture>()?.EndTicks ?? 0;
}

/// <summary>Reminds of something in the gallery that the player has the coins for.
/// Leaves out a small thing that newcomers get overnight anyway.</summary>
public sealed class GalleryProgress : ALevelProgress
{
    public override Picture Icon => Find(Global.Player!)?.EventData.Icon ?? base.Icon;

    /// <summary>Returns the small thing for the fair that the player can buy now, or null.</summary>
    public static ASeasonEvent? FindSavedFor(PlayerView player) => Find(player) is { EventData.IsSmall: true } next ? next : null;

    static ASeasonEvent? Find(PlayerView player) =>
        ASeasonEvent.FindForSale(player) is { } season && player.GetCoin() >= season.EventData.PartPrice
            && !(season.EventData.IsSmall && OvernightPresent.IsAhead(player.Record)) ? season : null;

    public override bool IsFor(int levelCategoryID) => false;
    public override State? Of(PlayerView player) => null;

    public override State? FindGoal(PlayerView player)
    {
        if (Find(player) is not { ForSaleCount: var count, EventData: var row }) return null;
        var words = StringDataManager.I.GetString(player.GetCoin() >= count * row.PartPrice ? "ahead.gallery_whole" : GoalTextID);
        // Small things have no parts to count.
        var all = row.IsSmall ? 0 : row.IsFrameDeal ? SeasonRules.GetFrames(row, null).Count : row.PartCount;
        return new(Math.Max(0, all - count), all, row.Icon)
        {
            IsWaiting = true, Urgency = row.IsSmall ? Urgency.Affordable : Urgency.Offer,
            Words = $"<b>{StringDataManager.I.GetString(row.mainPopupTitleStrID)}</b>\n{words}",
        };
    }

    public override void Open() => UIGallery.OpenAt(Find(Global.Player!));
}
