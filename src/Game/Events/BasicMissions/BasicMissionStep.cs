namespace Fernwick;

/// New fair tasks are introduced, and what was reached is given out. The way through the week shows itself with the first prize of a player's
/// life.
public sealed class BasicMissionStep : ALobbyStep
{
    public override bool HasPrize => Global.Player is { } player && BasicMissionChain.IsOn(player) && BasicMissionChain.HasPrize;
    public override bool GoesOnAnywhere => HasPrize;

    public override IEnumerator<Wait> Process()
    {
        if (Global.Player?.IsOpenContents(ContentsOpenType.BasicMission) is not true) yield break;
        yield return BasicMissionChain.Refresh();
        if (!BasicMissionChain.IsOn(Global.Player)) yield break;
        if (BasicMissionChain.IsOver(BasicMissionChain.Current)) yield return BasicMissionChain.MakeRoom();

        // A prize that was left there would keep the next missions away.
        if (BasicMissionChain.HasPrize && (Global.Notes!.isShownBasicMissionOnGoingPopup || IsCrowded))
        {
            HandOver(static () => BasicMissionChain.Claim(static () => { }));
            yield break;
        }
        var isNew = BasicMissionChain.IsNew;
        if (IsCrowded || isNew && !BasicMissionChain.HasPrize && !MayInvite) yield break;
        // Levels may have finished the first one before its turn to be introduced came.
        if (BasicMissionChain.HasPrize) yield return Wait.For(ShowNews(PopupID.BasicMissionOnGoing));
        else if (isNew)
        {
            World.Sounds.Play("sfx_basicMission_infoFirstAppear");
            yield return Wait.For(Show(PopupID.BasicMissionPlay));
        }
        else BasicMissionChain.NoteShown();
    }
}
