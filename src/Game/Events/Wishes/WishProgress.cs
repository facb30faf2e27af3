namespace Fernwick;

public sealed class WishProgress : ALevelProgress
{
    public override State? Of(PlayerView player) =>
        State.Of(player.GetOpenWish()) is { } state ? state with { AskedBy = state.Mission!.SenderID } : null;

    public override string GetThanks(PlayerView player) => UIWish.Thanks;

    public override bool IsIntroduced(PlayerView player) => !Global.Notes!.ShowRefreshSingleQuest(player.Wish?.UID ?? 0);

    /// <summary>False until the icon has introduced the wish.</summary>
    public override bool IsAhead(PlayerView player) => IsIntroduced(player);

    public override long GetEndTicks(PlayerView player) => WishRules.GetEndTicks(player.Wish!);
}
