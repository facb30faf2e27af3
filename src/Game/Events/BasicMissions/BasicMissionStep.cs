namespace Fernwick;

/// New missions of the week are introduced, and what was reached is given out.
public sealed class BasicMissionStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (Global.Player?.IsOpenContents(ContentsOpenType.BasicMission) is not true) yield break;
        yield return BasicMissionChain.Refresh();
        if (!BasicMissionChain.IsOn(Global.Player)) yield break;
        if (BasicMissionChain.IsOver(BasicMissionChain.Current)) yield return BasicMissionChain.MakeRoom();

        if (IsCrowded) yield break;
        if (Global.Notes!.currentBasicMissionUID != BasicMissionChain.Current.UID)
        {
            Global.ChangeNotes(static notes => notes.currentBasicMissionUID = BasicMissionChain.Current.UID);
            BasicMissionLogs.SendStartBasicMissionLog(BasicMissionChain.Current.currentMissionData);
            World.Sounds.Play("sfx_basicMission_infoFirstAppear");
            yield return Wait.For(Show(PopupID.BasicMissionPlay));
        }
        var mission = BasicMissionChain.Current.currentMissionData!;
        if (mission.TakeNewsOfEnd() || !HasCompany && mission.progress > 0 && !Global.Notes.isShownBasicMissionOnGoingPopup)
        {
            Global.ChangeNotes(static notes => notes.isShownBasicMissionOnGoingPopup = true);
            yield return Wait.For(Show(PopupID.BasicMissionOnGoing));
        }
        else BasicMissionChain.NoteShown();
    }
}
