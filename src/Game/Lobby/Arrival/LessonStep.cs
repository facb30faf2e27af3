using System.Runtime.CompilerServices;

namespace Fernwick;

/// <summary>Begins a lesson about something that the player has just got. One lesson at an arrival is enough.</summary>
public sealed class LessonStep : ALobbyStep
{
    public override IEnumerator<Wait> Prepare()
    {
        if (Global.Player is not { } player) yield break;
        var count = new StrongBox<int>();
        foreach (var moment in MomentsOf(player))
        {
            TutorialManager.I.CheckTutorial(moment, count);
            if (count.Value == 0) continue;
            // Let touches through to the lesson.
            using (TopDimmer.I.Interrupt(DimmerID)) while (TutorialManager.I.IsRunning) yield return Wait.NextFrame;
            yield break;
        }
    }

    static IEnumerable<TutorialConditionType> MomentsOf(PlayerView player)
    {
        yield return TutorialConditionType.AfterStarProgression;
        if (player.IsHotTimeAppeared()) yield return TutorialConditionType.HotTimeAppear;
        if (player.IsPureSingleQuestState()) yield return TutorialConditionType.SingleQuestAppear;
        if (player.IsPureBingoState()) yield return TutorialConditionType.BingoAppear;
    }
}
