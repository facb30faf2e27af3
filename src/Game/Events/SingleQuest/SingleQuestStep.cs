namespace Fernwick;

/// Tells that the wish is done, and then that there is a new one, if there are levels to play for it.
public sealed class SingleQuestStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (!IsCrowded && CurrentQuest()?.TakeNewsOfEnd() is true) yield return Wait.For(Show(PopupID.SingleQuest));
        if (!IsCrowded && CurrentQuest() is { } quest && !Global.Player!.IsOverAllLevel()
            && Global.Notes!.ShowRefreshSingleQuest(quest.UID))
            yield return Wait.For(Show(PopupID.SingleQuest));
    }

    static PlayerRecord.MissionData? CurrentQuest() =>
        Global.Player is { SingleQuest: { isRewarded: false } quest } player && player.IsOpenContents(ContentsOpenType.SingleQuest)
            && !player.IsAbusingState() ? quest : null;
}
