namespace Fernwick;

/// Tells that the wish is done, and then that there is a new one, if there are levels to play for it.
public sealed class WishStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (!IsCrowded && CurrentQuest()?.TakeNewsOfEnd() is true) yield return Wait.For(Show(PopupID.SingleQuest));
        if (!IsCrowded && CurrentQuest() is { } wish && !Global.Player!.IsOverAllLevel()
            && Global.Notes!.ShowRefreshSingleQuest(wish.UID))
            yield return Wait.For(Show(PopupID.SingleQuest));
    }

    static PlayerRecord.MissionData? CurrentQuest() =>
        Global.Player is { Wish: { isRewarded: false } wish } player && player.IsOpenContents(ContentsOpenType.SingleQuest)
            && !player.IsAbusingState() ? wish : null;
}
