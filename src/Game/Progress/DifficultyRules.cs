namespace Fernwick;

/// The difficulty of a level: steps in its sequence, and the results and rules that lead to them.
public static class DifficultyRules
{
    public const int NEGATIVECOUNT_MAX = 2;

    /// In tables, in place of a number of steps.
    public const int AS_EASY_AS_IT_GETS = -1;

    /// How much harder the first is: above 0 when it is. Numbers below 0 are easier than all others.
    public static int CompareDifficultyOfDifficultyID(int difficultyID1, int difficultyID2)
    {
        if (difficultyID1 >= 0 != difficultyID2 >= 0) return difficultyID1 >= 0 ? 1 : -1;
        if (difficultyID1 == 0) return 0;
        var order = (Math.Abs(difficultyID1) % 10000).CompareTo(Math.Abs(difficultyID2) % 10000);
        return difficultyID1 >= 0 ? order : -order;
    }

    /// So many steps harder. Entries that are equally hard don't count, but for the first one beyond the first try.
    public static int FindUpTryDifficultyIndex(DifficultySequenceTemplateData? template, int upCount, int currSignedIndex)
    {
        if (upCount < 1) return currSignedIndex;
        var hardest = template?.GetTryDifficultyIDAt(currSignedIndex) ?? 0;
        for (var i = currSignedIndex - 1; i >= 0 && template is not null; i--)
        {
            if (CompareDifficultyOfDifficultyID(template.GetTryDifficultyIDAt(i), hardest) <= 0) continue;
            hardest = template.GetTryDifficultyIDAt(i);
            if (--upCount == 0) return i;
        }
        if (template is not { } sequence || sequence.GetSequence_Backward().Length == 0)
            return -Math.Min(upCount, NEGATIVECOUNT_MAX);

        var found = currSignedIndex;
        if (found >= 0) (found, hardest, upCount) = (-1, sequence.GetTryDifficultyIDAt(-1), upCount - 1);
        for (var i = found - 1; sequence.GetTryDifficultyIDAt(i) != 0 && upCount > 0; i--)
        {
            if (CompareDifficultyOfDifficultyID(sequence.GetTryDifficultyIDAt(i), hardest) <= 0) continue;
            (found, hardest) = (i, sequence.GetTryDifficultyIDAt(i));
            upCount--;
        }
        return found;
    }

    /// So many steps easier, or as many as there are.
    public static int FindDownTryDifficultyIndex(DifficultySequenceTemplateData? template, int downCount, int currSignedIndex)
    {
        if (template is null || downCount < 1) return currSignedIndex;
        var (easiest, found) = (template.GetTryDifficultyIDAt(currSignedIndex), currSignedIndex);
        for (var i = currSignedIndex + 1; i < template.GetSequence_Forward().Length && downCount > 0; i++)
        {
            var next = template.GetTryDifficultyIDAt(i);
            if (CompareDifficultyOfDifficultyID(next, easiest) >= 0) continue;
            (easiest, found) = (next, i);
            downCount--;
        }
        return found;
    }

    public static int FindMostEasyTryDifficultyIndex(TryDifficultySequenceData? sequence)
    {
        if (GetTemplate(sequence) is not { clearDifficultyIndex: not 0 and var clear } template) return 0;
        var index = clear > 0 ? clear - 1 : clear;
        return template.GetTryDifficultyIDAt(index) == 0 ? 0 : index;
    }

    /// What a try at this place plays with. A level that adapts while it is played has its ID in both.
    public static (int TryDifficultyID, int DynamicDifficultyID) GetDifficultyAt(DifficultySequenceTemplateData? template, int signedIndex)
    {
        var id = template?.GetTryDifficultyIDAt(signedIndex) ?? 0;
        return (id, ElementIDs.IsDynamicDifficultyID(id, ConstDataManager.I.Data.dynamicDifficultyIDMin) ? id : 0);
    }

    public static DifficultySequenceTemplateData? GetTemplate(TryDifficultySequenceData? sequence) =>
        sequence is null ? null : DataManager.I.GetDifficultySequenceTemplateData(sequence.difficultySequenceID);

    /// The sequence of the main level at which the player stands.
    public static TryDifficultySequenceData? GetCurrentSequence(PlayerRecord record) =>
        DataManager.I.GetTryDifficultySequenceData(record.GetFileLevelGroupID(), record.GetFileLevel());

    /// In the main level at which the player stands.
    public static void EaseBy(PlayerRecord record, int levelCategoryID, int steps) =>
        EaseBy(record.GetUserPlayData(levelCategoryID), GetCurrentSequence(record), steps);

    public static void EaseBy(UserPlayData play, TryDifficultySequenceData? sequence, int steps) =>
        play.tryDifficultySignedIndex = steps == AS_EASY_AS_IT_GETS ? FindMostEasyTryDifficultyIndex(sequence)
            : FindDownTryDifficultyIndex(GetTemplate(sequence), steps, play.tryDifficultySignedIndex);

    /// Which rules have changed the difficulty is known until the next result.
    public static void ClearFiredRules(UserPlayData play)
    {
        (play.clearStreakID, play.hardClearStreakID, play.failStreakID) = (0, 0, 0);
        (play.absoluteLogicPurchaseID, play.absoluteLogicAccessTimeID, play.accessTimeDiff) = (0, 0, 0);
    }

    // ---- a lost try

    /// It ends every streak of victories, and the next try is another one.
    public static void LoseLevel(PlayerRecord record, int levelCategoryID, DifficultySequenceTemplateData? template)
    {
        var play = record.GetUserPlayData(levelCategoryID);
        play.loseStreakCount++;
        (play.winStreakScore, play.winStreakCount) = (0, 0);
        if (DataManager.I.GetLevelCategoryData(levelCategoryID) is { useWinningStreak: true }) record.winStreakCount = 0;
        StepAfterLoss(play, template);
    }

    /// The next entry. Near the end of a long sequence the last ones repeat until the level is won.
    static void StepAfterLoss(UserPlayData play, DifficultySequenceTemplateData? template)
    {
        if (template is null) return;
        var (next, last, loop) = (play.tryDifficultySignedIndex + 1, template.GetSequence_Forward().Length - 1,
            ConstDataManager.I.Data.tryDifficultyIndexLoopFromLast);
        if (next > last && last + 1 >= loop) (play.tryDifficultySignedIndex, play.arrivedTryDifficultySequenceEnd) = (Math.Max(0, last - loop), true);
        else
        {
            IncreaseDifficultyIndex(play, template, 1);
            play.tryDifficultySignedIndex = Math.Min(play.tryDifficultySignedIndex, last);
        }
    }

    /// So many entries on towards the easier end, or as many as there are.
    public static void IncreaseDifficultyIndex(UserPlayData play, DifficultySequenceTemplateData template, int count)
    {
        for (; count > 0 && template.GetTryDifficultyIDAt(play.tryDifficultySignedIndex + 1) != 0; count--) play.tryDifficultySignedIndex++;
    }
}
