namespace Fernwick;

/// Tells that the wish is done, and then that there is a new one, if there are levels to play for it. Both at once only when nobody else speaks.
public sealed class WishStep : ALobbyStep
{
    public override bool HasPrize => CurrentWish() is { } wish && wish.IsAchieved();

    public override IEnumerator<Wait> Process()
    {
        if (CurrentWish() is { } done && done.IsAchieved())
        {
            // What was left there would keep the next wish away. Who has no time for the visitor gets the prize all the same.
            if (done.IsTold() || IsCrowded) yield return UIWish.Claim(static () => { });
            else if (done.TakeNewsOfEnd()) yield return Wait.For(Show(PopupID.SingleQuest));
            while (PopupManager.I.GetStackCount() > 0) yield return Wait.NextFrame;
            if (HasCompany) yield break;
        }
        if (MayInvite && CurrentWish() is { } wish && !Global.Player!.IsOverAllLevel()
            && Global.Notes!.ShowRefreshSingleQuest(wish.UID))
            yield return Wait.For(Show(PopupID.SingleQuest));
    }

    static PlayerRecord.MissionData? CurrentWish() =>
        Global.Player is { Wish: { isRewarded: false } wish } player && player.IsOpenContents(ContentsOpenType.SingleQuest)
            && !player.IsAbusingState() ? wish : null;
}
