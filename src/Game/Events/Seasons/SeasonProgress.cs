namespace Fernwick;

/// Of an event of the season, as long as it takes levels today.
public abstract class ASeasonProgress<T> : ALevelProgress where T : ASeasonEvent
{
    protected static T? Season => Global.SeasonManager.FindRunning<T>();

    public sealed override Picture Icon => Season?.EventData.Icon ?? base.Icon;
    public sealed override bool IsFor(PlayerView player, int levelCategoryID) => IsAhead(player);
    public sealed override bool IsAhead(PlayerView player) =>
        Season is { } season && player.GetContentEventInfo(season.ID) is { } info && !SeasonRules.HasEnoughForToday(info, GameTimeManager.UtcNow);
}

/// Of the mission that brings the next part of the season's decoration.
public sealed class SeasonDecorationProgress : ASeasonProgress<SeasonDecoration>
{
    public override State? Of(PlayerView player) =>
        player.SeasonDataList.Find(static seasonData => Global.SeasonManager.RunningIDs.Contains(seasonData.ID)
            && seasonData.GetCurrentMissionData() is { isRewarded: false })
            is { } current ? State.Of(current.GetCurrentMissionData()) : null;
}

/// Of the levels that open the next part of the season's picture.
public sealed class SeasonPictureProgress : ASeasonProgress<SeasonPicture>
{
    public override State? Of(PlayerView player) =>
        Season is { FrameToWin: { } frame } season && player.GetContentEventInfo(season.ID) is { currentObjectiveCount: var wins }
            ? new(Math.Min(wins, frame.winCount), frame.winCount, Picture.Get("skills/lantern_gold")) : null;
}
