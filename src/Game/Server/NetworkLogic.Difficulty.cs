namespace Fernwick;

/// Steps in a level's sequence of difficulties.
public static partial class NetworkLogic
{
    /// How much harder the first is: above 0 when it is. Numbers below 0 are easier than all others.
    public static int CompareDifficultyOfDifficultyID(int difficultyID1, int difficultyID2)
    {
        if (difficultyID1 >= 0 != difficultyID2 >= 0) return difficultyID1 >= 0 ? 1 : -1;
        if (difficultyID1 == 0) return 0;
        var order = (Math.Abs(difficultyID1) % 10000).CompareTo(Math.Abs(difficultyID2) % 10000);
        return difficultyID1 >= 0 ? order : -order;
    }

    /// So many steps harder. Entries that are equally hard don't count.
    public static int FindUpTryDifficultyIndex(DifficultySequenceTemplateData? template, int upCount, int currSignedIndex)
    {
        if (template is null || upCount < 1) return currSignedIndex;
        var hardest = template.GetTryDifficultyIDAt(currSignedIndex);
        if (currSignedIndex > 0)
        {
            for (var i = currSignedIndex - 1; i >= 0; i--)
            {
                if (CompareDifficultyOfDifficultyID(template.GetSequence_Forward()[i], hardest) <= 0) continue;
                hardest = template.GetSequence_Forward()[i];
                if (--upCount == 0) return i;
            }
        }
        var found = Math.Min(currSignedIndex, 0);
        for (var i = found - 1; ~i < template.GetSequence_Backward().Length && upCount > 0; i--)
        {
            var next = template.GetSequence_Backward()[~i];
            if (CompareDifficultyOfDifficultyID(next, hardest) <= 0) continue;
            (hardest, found) = (next, i);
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

    public static DifficultySequenceTemplateData? GetTemplate(TryDifficultySequenceData? sequence) =>
        sequence is null ? null : DataManager.I.GetDifficultySequenceTemplateData(sequence.difficultySequenceID);

    /// After a lost try: the next entry. Near the end of a long sequence the last ones repeat until the level is won.
    public static void StepAfterLoss(ServerUserData record, int levelCategoryID, DifficultySequenceTemplateData? template)
    {
        if (template is null) return;
        var (next, last, loop) = (record.GetTryDifficultySignedIndex(levelCategoryID) + 1, template.GetSequence_Forward().Length - 1, Constants.tryDifficultyIndexLoopFromLast);
        if (next > last && last + 1 >= loop)
        {
            record.SetTryDifficultySignedIndex(levelCategoryID, Math.Max(0, last - loop));
            record.SetArrivedTryDifficultySequenceEnd(levelCategoryID, true);
        }
        else record.SetTryDifficultySignedIndex(levelCategoryID, Math.Min(next, last));
    }
}
