namespace Fernwick;

/// The level of the road that rests. It is urgent, and no level brings it forward but itself.
public sealed class RestingLevelProgress : ALevelProgress
{
    public override State? Of(PlayerView player) => null;

    public override State? AheadOf(PlayerView player) => RestingLevel.Find(LevelCategory.MAIN)?.level.startInfo is { } level
        && level.IsStillNext(player.Record)
            ? new(0, 0, Icon) { IsUrgent = true, Words = StringDataManager.I.GetString(Ahead, level.releaseLevel) } : null;

    public override State? MeanwhileOf(PlayerView player) => AheadOf(player);

    public override void Open() => PrePlay.ShowPrePlay();
}
