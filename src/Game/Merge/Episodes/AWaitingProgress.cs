namespace Fernwick;

/// <summary>Something that waits for the player and doesn't depend on levels, such as a present.
/// The host of the fair reminds the player of it.</summary>
public abstract class AWaitingProgress : ALevelProgress
{
    protected abstract int Count(PlayerView player);

    public override bool IsFor(int levelCategoryID) => false;
    public override State? Of(PlayerView player) => null;

    public override State? FindGoal(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.Merge) && Count(player) is > 0 and var count
            ? new(count, 0, Icon, Text: $"{count}") { IsWaiting = true } : null;
}

/// <summary>The presents that a new day has brought to the island, until the player comes there.</summary>
public sealed class IslandGiftProgress : AWaitingProgress
{
    protected override int Count(PlayerView player) => Global.Notes!.unpackedIslandGiftDay == player.IslandGiftDay ? 0
        : player.MergeData?.mergeElementRewardInventoryData.mergeElementRewardDataList.Count ?? 0;

    public override State? FindGoal(PlayerView player) =>
        base.FindGoal(player) is { } state ? state with { SinceDay = Global.Notes!.unpackedIslandGiftDay } : null;

    public override State? FindNewsSinceVisit(PlayerView player) => FindGoal(player);

    public override void Open() => IslandProgress.GoThere();
}

/// <summary>Puzzle pieces that aren't in place yet.</summary>
public sealed class PuzzleProgress : AWaitingProgress
{
    protected override int Count(PlayerView player) => player.FindPuzzleWithLoosePieces()?.CountLoosePieces() ?? 0;

    public override void Open() => PopupManager.I.Push(PopupID.EpisodePuzzle, Global.Player!.FindPuzzleWithLoosePieces()!.episodeID);
}
