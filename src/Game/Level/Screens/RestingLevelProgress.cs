namespace Fernwick;

/// <summary>Reminds the player of a main level that can be continued, like an event that ends today. Wins add no progress here.</summary>
public sealed class RestingLevelProgress : ALevelProgress
{
    public override State? Of(PlayerView player) => null;

    public override State? FindGoal(PlayerView player) => RestingLevel.Find(LevelCategory.Main)?.level.startInfo is { } level
        && level.IsStillNext(player.Record)
            ? new(0, 0, Icon) { Urgency = Urgency.EndsToday, Words = StringDataManager.I.GetString(GoalTextID, level.releaseLevel) } : null;

    public override State? FindNewsSinceVisit(PlayerView player) => FindGoal(player);

    public override void Open() => PrePlay.ShowPrePlay();
}
