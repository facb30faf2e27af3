namespace Fernwick;

/// Shows that a main level is resting, as something urgent. Levels that the player wins don't add progress to it.
public sealed class RestingLevelProgress : ALevelProgress
{
    public override State? Of(PlayerView player) => null;

    public override State? FindGoal(PlayerView player) => RestingLevel.Find(LevelCategory.Main)?.level.startInfo is { } level
        && level.IsStillNext(player.Record)
            ? new(0, 0, Icon) { Urgency = Urgency.EndsToday, Words = StringDataManager.I.GetString(GoalTextID, level.releaseLevel) } : null;

    public override State? FindNewsSinceVisit(PlayerView player) => FindGoal(player);

    public override void Open() => PrePlay.ShowPrePlay();
}
