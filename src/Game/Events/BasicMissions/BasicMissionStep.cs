namespace Fernwick;

/// <summary>Introduces new fair tasks, and hands over the rewards of done ones.
/// A player's first reward comes with a window that shows all tasks.</summary>
public sealed class BasicMissionStep : ALobbyStep
{
    public override IEnumerator<Wait> Prepare()
    {
        if (Global.Player?.IsOpenContents(ContentsOpenType.BasicMission) is not true) yield break;
        yield return BasicMissionChain.Refresh();
        if (!BasicMissionChain.IsOn(Global.Player)) yield break;
        if (BasicMissionChain.IsOver(BasicMissionChain.Current)) yield return BasicMissionChain.MakeRoom();
        else if (!BasicMissionChain.HasPrize && !BasicMissionChain.IsNew) BasicMissionChain.NoteShown();
    }

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (!BasicMissionChain.IsOn(player)) yield break;
        if (BasicMissionChain.HasPrize)
        {
            if (IsOpening(Opens)) yield return Introduce(Opens, static () => ShowNews(PopupID.BasicMissionOnGoing));
            else if (!Global.Notes!.isShownBasicMissionOnGoingPopup)
                yield return new(AnnouncementKind.Prize, static () => ShowNews(PopupID.BasicMissionOnGoing));
            // The next task can't begin until the player has the reward.
            yield return HandOver(static () => BasicMissionChain.Claim(static () => { }));
        }
        else if (BasicMissionChain.IsNew) yield return Introduce(Opens, ShowNew);
    }

    IEnumerator<Wait> ShowNew()
    {
        World.Sounds.Play("sfx_basicMission_infoFirstAppear");
        return Show(PopupID.BasicMissionPlay);
    }
}
