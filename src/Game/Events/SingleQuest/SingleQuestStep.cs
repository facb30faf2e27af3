namespace Fernwick;

/// Tells that the wish is done, and then that there is a new one, if there are levels to play for it. A day gives before it asks:
/// while its bonus waits for the first level, so does the new wish.
public sealed class SingleQuestStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (!IsCrowded && CurrentQuest()?.TakeNewsOfEnd() is true) yield return Wait.For(Show(PopupID.SingleQuest));
        if (!IsCrowded && !IsBeforePresent && CurrentQuest() is { } quest && !Global.Player!.IsOverAllLevel()
            && Global.Notes!.ShowRefreshSingleQuest(quest.UID))
            yield return Wait.For(Show(PopupID.SingleQuest));
    }

    bool IsBeforePresent => !IsReturn && Global.Player!.CanObtainDailyBonus(GameTimeManager.UtcNow);

    static PlayerRecord.MissionData? CurrentQuest() =>
        Global.Player is { SingleQuest: { isRewarded: false } quest } player && player.IsOpenContents(ContentsOpenType.SingleQuest)
            && !player.IsAbusingState() ? quest : null;
}
