namespace Fernwick;

/// Tells that the wish is done, and that there is a new one, if there are levels to play for it. When it is no time for invitations, such as on a new
/// day, or levels have already brought something for it, its sign tells what is wanted.
public sealed class WishStep : ALobbyStep
{
    public override bool HasPrize => CurrentWish() is { } wish && wish.IsAchieved();
    public override bool GoesOnAnywhere => HasPrize;

    public override IEnumerator<Wait> Process()
    {
        if (CurrentWish() is { } done && done.IsAchieved())
        {
            // What was left there would keep the next wish away. Who has no time for the visitor gets the prize all the same.
            if (done.IsTold() || IsCrowded || HasCompany)
            {
                HandOver(static () => UIWish.Claim(static () => { }));
                yield break;
            }
            if (done.TakeNewsOfEnd()) yield return Wait.For(Show(PopupID.SingleQuest));
        }
        if (CurrentWish() is not { } wish || Global.Player!.IsOverAllLevel() || !Global.Notes!.ShowRefreshSingleQuest(wish.UID)) yield break;
        if (MayInvite && !Arrival.IsMorning && (HasOpening || wish.progress == 0)) yield return Wait.For(Show(PopupID.SingleQuest));
        else if (!HasOpening && World.Root.Find<UIWishIcon>() is { } sign)
            TellBeside(sign, () =>
            {
                if (Global.Notes!.ShowRefreshSingleQuest(wish.UID)) sign.Tell(wish);
            });
    }

    static PlayerRecord.MissionData? CurrentWish() => Global.Player?.GetOpenWish();
}
