using static Fernwick.AAutoConfig;

namespace Fernwick;

/// <summary>Numbers of a level: group and level of its file, and group and level that players see.
/// Those that players see are 0 if the level isn't in the game.</summary>
public readonly record struct LevelNumbers(int FileGroup, int FileLevel, int ReleaseGroup, int ReleaseLevel)
{
    public static LevelNumbers OfFile(int group, int level)
    {
        var row = DataManager.I.FindReleaseLevelDataByFileLevel(group, level);
        return new(group, level, row?.releaseGroup ?? 0, row?.releaseLevel ?? 0);
    }

    public static LevelNumbers OfRelease(int group, int level)
    {
        if (DataManager.I.GetReleaseLevelData(group, level) is { } row) return new(row.fileGroup, row.fileLevel, group, level);
        Log.Error("AutoPlay", $"Not found ReleaseLevelData. Group : {group}, Level : {level}");
        return new(group, level, group, level);
    }

    public static LevelNumbers Of(ReleaseOptionType option, int group, int level) =>
        option == ReleaseOptionType.RELEASEGROUP ? OfRelease(group, level) : OfFile(group, level);

    /// <summary>Returns all levels of a group: in the order in which players meet them, or by the numbers of their files.</summary>
    public static List<LevelNumbers> InGroup(ReleaseOptionType option, int group) => option == ReleaseOptionType.RELEASEGROUP
        ? DataManager.I.GetReleaseLevelDataList(group).ConvertAll(static row => OfRelease(row.releaseGroup, row.releaseLevel))
        : LevelFiles.GetFileLevelList(group).ConvertAll(level => OfFile(group, level)).FindAll(level => level.Fits(option));

    public bool Fits(ReleaseOptionType option) => option switch
    {
        ReleaseOptionType.FILEGROUP_ONLY_RELEASE => ReleaseLevel != 0,
        ReleaseOptionType.FILEGROUP_EXCEPT_RELEASE => ReleaseLevel == 0,
        _ => true,
    };

    public int NumberFor(ReleaseOptionType option) => option == ReleaseOptionType.RELEASEGROUP ? ReleaseLevel : FileLevel;

    public bool Exists => Properties is not null;
    InGameLevelSubData_Property? Properties => LevelLoader.LoadBuildExceptBriefData(FileGroup, FileLevel)?.propertyData;

    // ---- difficulties of the level

    DifficultySequenceTemplateData? Sequence => DifficultyRules.GetTemplate(DataManager.I.GetTryDifficultySequenceData(FileGroup, FileLevel));

    /// <summary>Returns the first difficulty between two IDs that fits the level's number of colours,
    /// or the level's own difficulty if both IDs are 0.</summary>
    public List<(int ID, int SignedIndex)> FindTryDifficulties(int first, int last)
    {
        if (first == 0 && last == 0) return [(0, 0)];
        var (rows, colors) = (DataManager.I.GetDatas<TryDifficultyData>(), Properties?.GetPieceColorCount());
        var row = Array.Find(rows, row => row.pieceCount == colors && row.ID >= first && row.ID <= last);
        return row is null ? [] : [(row.ID, Sequence?.FindSignedIndex(row.ID) ?? 0)];
    }

    /// <summary>Returns the difficulties between two positions in the level's sequence of tries, the hardest one first.</summary>
    public List<(int ID, int SignedIndex)> FindTryDifficultiesAt(int first, int last)
    {
        var found = new List<(int, int)>();
        if (Sequence is not { } sequence) return found;
        var (hardest, easiest) = (-sequence.GetSequence_Backward().Length, sequence.GetSequence_Forward().Length - 1);
        for (var i = Math.Max(first, hardest); i <= Math.Min(last, easiest); i++) found.Add((sequence.GetTryDifficultyIDAt(i), i));
        return found;
    }

    /// <summary>Returns the difficulties with these IDs: first the fixed ones that fit the level's number of colours, then those that change during
    /// play. If there are none, returns the level's own difficulty.</summary>
    public List<(int ID, int SignedIndex)> FindTryDifficulties(int[] ids)
    {
        var (colors, sequence) = (Properties?.GetPieceColorCount() ?? 0, Sequence);
        var fixedOnes = Array.FindAll(ids, id => DataManager.I.GetTryDifficultyData(id, colors) is not null);
        var curves = Array.FindAll(ids, id => !fixedOnes.Contains(id) && DataManager.I.GetDynamicDifficultyData(id) is not null);
        var unknown = ids.Except(fixedOnes).Except(curves).Reverse().ToArray();
        if (unknown.Length > 0) Log.Error("AutoPlay", $"Invalid TryDifficultyID list : {string.Join(", ", unknown)}");
        if (fixedOnes.Length + curves.Length == 0) return [(0, 0)];
        return [.. fixedOnes.Concat(curves).Select(id => (id, sequence?.FindSignedIndex(id) ?? 0))];
    }
}
