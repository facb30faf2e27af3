namespace Fernwick;

public sealed class WishProgress : ALevelProgress
{
    public override State? Of(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.SingleQuest) && !player.IsAbusingState() && player.Wish is { isRewarded: false } wish
            ? State.Of(wish) : null;

    /// A new one first introduces itself.
    public override bool IsAhead(PlayerView player) => !Global.Notes!.ShowRefreshSingleQuest(player.Wish?.UID ?? 0);

    public override long GetEndTicks(PlayerView player) => WishRules.GetEndTicks(player.Wish!);
}
