namespace Fernwick;

/// <summary>Chooses how hard the next try of a level is: a position in the level's sequence of difficulties. Position 0 is for the first try, higher
/// ones are easier, negative ones harder.</summary>
public static class DifficultyRules
{
    public const int NegativeCountMax = 2;

    /// <summary>Stands in tables for "as easy as possible", in place of a number of steps.</summary>
    public const int AsEasyAsItGets = -1;

    /// <summary>Returns a number above 0 if the first difficulty is harder, and below 0 if it is easier.
    /// Negative IDs are easier than all others.</summary>
    public static int CompareDifficultyOfDifficultyID(int difficultyID1, int difficultyID2)
    {
        if (difficultyID1 >= 0 != difficultyID2 >= 0) return difficultyID1 >= 0 ? 1 : -1;
        if (difficultyID1 == 0) return 0;
        var order = (Math.Abs(difficultyID1) % 10000).CompareTo(Math.Abs(difficultyID2) % 10000);
        return difficultyID1 >= 0 ? order : -order;
    }

    /// <summary>Returns the position that is harder by `upCount` steps. An entry is a step if it is harder than all that were passed
    /// before. Position -1 always is one.</summary>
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
            return -Math.Min(upCount, NegativeCountMax);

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

    /// <summary>Returns the position that is easier by `downCount` steps, or the easiest one if there are fewer steps.</summary>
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

    /// <summary>Returns the difficulty of the try at this position. If it adapts during play, both IDs are that difficulty;
    /// otherwise the second ID is 0.</summary>
    public static (int TryDifficultyID, int DynamicDifficultyID) GetDifficultyAt(DifficultySequenceTemplateData? template, int signedIndex)
    {
        var id = template?.GetTryDifficultyIDAt(signedIndex) ?? 0;
        return (id, ElementIDs.IsDynamicDifficultyID(id, ConstDataManager.I.Data.dynamicDifficultyIDMin) ? id : 0);
    }

    public static DifficultySequenceTemplateData? GetTemplate(TryDifficultySequenceData? sequence) =>
        sequence is null ? null : DataManager.I.GetDifficultySequenceTemplateData(sequence.difficultySequenceID);

    /// <summary>Returns the difficulties of the main level that the player plays next.</summary>
    public static TryDifficultySequenceData? GetCurrentSequence(PlayerRecord record) =>
        DataManager.I.GetTryDifficultySequenceData(record.GetFileLevelGroupID(), record.GetFileLevel());

    /// <summary>Makes the next try easier by this number of steps, or as easy as possible for `AsEasyAsItGets`.</summary>
    public static void EaseBy(PlayerRecord record, int levelCategoryID, int steps) =>
        EaseBy(record.GetUserPlayData(levelCategoryID), GetCurrentSequence(record), steps);

    public static void EaseBy(UserPlayData play, TryDifficultySequenceData? sequence, int steps) =>
        play.tryDifficultySignedIndex = steps == AsEasyAsItGets ? FindMostEasyTryDifficultyIndex(sequence)
            : FindDownTryDifficultyIndex(GetTemplate(sequence), steps, play.tryDifficultySignedIndex);

    /// <summary>Clears the IDs of the rules that have changed the difficulty. Logs read them until the next result.</summary>
    public static void ClearFiredRules(UserPlayData play)
    {
        (play.clearStreakID, play.hardClearStreakID, play.failStreakID) = (0, 0, 0);
        (play.absoluteLogicPurchaseID, play.absoluteLogicAccessTimeID, play.accessTimeDiff) = (0, 0, 0);
    }

    // ---- a lost try

    /// <summary>Ends the winning streaks and makes the next try easier.</summary>
    public static void LoseLevel(PlayerRecord record, int levelCategoryID, DifficultySequenceTemplateData? template)
    {
        var play = record.GetUserPlayData(levelCategoryID);
        play.loseStreakCount++;
        (play.winStreakScore, play.winStreakCount) = (0, 0);
        if (DataManager.I.GetLevelCategoryData(levelCategoryID) is { useWinningStreak: true }) record.winStreakCount = 0;
        StepAfterLoss(play, template);
    }

    /// <summary>Moves on to the next entry of the sequence. In a long sequence,
    /// the last entries come again and again until the level is won.</summary>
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

    /// <summary>Moves on by `count` entries towards the easier end, or as far as there are entries.</summary>
    public static void IncreaseDifficultyIndex(UserPlayData play, DifficultySequenceTemplateData template, int count)
    {
        for (; count > 0 && template.GetTryDifficultyIDAt(play.tryDifficultySignedIndex + 1) != 0; count--) play.tryDifficultySignedIndex++;
    }
}
