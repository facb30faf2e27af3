namespace Fernwick;

/// Presents for a new version come by themselves. The first letter of all shows where it hangs.
public sealed class CustomRewardStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (Global.Player is not { } player || !UICustomRewardIcon.HasPresents(player)) yield break;
        if (!Global.Notes!.customRewardAppearOnceAnimation && World.Root.Find<UICustomRewardIcon>() is { } icon)
        {
            Global.ChangeNotes(static notes => notes.customRewardAppearOnceAnimation = true);
            yield return icon.Sign.Swing();
        }
        yield return Wait.For(Show(PopupID.CustomReward));
    }
}
