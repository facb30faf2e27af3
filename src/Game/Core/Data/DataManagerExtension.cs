/*
 * Reads episodes, opening levels, events, levels and missions from the tables of DataManager.
 * Where the ID is known the row comes from GetData; where the question is about another column,
 * GetDatas is scanned and the first match counts. Rows with a two-part ID are asked for with a
 * DoubleID, whose halves must stand in the same order as in the row's own GetID.
 */
namespace Fernwick;
using K = DataManager.Key;
public static partial class DataManagerExtension
{
    public static EpisodeData? GetEpisodeData(this DataManager d, int id) => d.GetData<EpisodeData>(K.EpisodeData, id);
    /// <summary>
    /// The row's ID is a plain number and not the type, hence the scan.
    /// </summary>
    public static ContentsOpenData? FindContentsOpenData(this DataManager d, ContentsOpenType t) => Array.Find(d.GetDatas<ContentsOpenData>(K.ContentsOpenData), r => r.contentsOpenType == t);
    /// <summary>
    /// Contents without a row count as open. The opening level itself is included: with openLevel
    /// 20, level 19 is closed and level 20 is open.
    /// </summary>
    public static bool IsOpenContentsLevel(this DataManager d, int level, ContentsOpenType t) => d.FindContentsOpenData(t) is not { } r || level >= r.openLevel;
    /// <summary>
    /// Copied into a new list, so callers may sort or trim it without touching the table's array.
    /// </summary>
    public static List<ContentsOpenData> GetContentsOpenDataList(this DataManager d) => [.. d.GetDatas<ContentsOpenData>(K.ContentsOpenData)];
    /// <summary>
    /// A row that is switched off is treated like a missing one, so callers need not test use
    /// themselves.
    /// </summary>
    public static ContentsEventData? GetContentsEventData(this DataManager d, int id) => d.GetData<ContentsEventData>(K.ContentsEventData, id) is { use: true } r ? r : null;
    public static ContentsEventSequenceData? GetContentEventSequenceData(this DataManager d, int id, int s) => d.GetData<ContentsEventSequenceData>(K.ContentsEventSequenceData, new DoubleID(id, s));
    /// <summary>
    /// Sequences need not start at 1 or be sorted: 4, 2 and 3 give 2. An event without rows gives
    /// int.MaxValue, because Min would throw on an empty series; check for it before doing sums
    /// with the result.
    /// </summary>
    public static int GetFirstSequenceNumber(this DataManager d, int id) => d.GetDatas<ContentsEventSequenceData>(K.ContentsEventSequenceData).Where(r => r.ID == id).Select(r => r.sequence).DefaultIfEmpty(int.MaxValue).Min();
    /// <summary>
    /// Takes release numbers, not file numbers, since those form the row's ID.
    /// </summary>
    public static ReleaseLevelData? GetReleaseLevelData(this DataManager d, int g, int l) => d.GetData<ReleaseLevelData>(K.ReleaseLevelData, new DoubleID(g, l));
    public static TryDifficultySequenceData? GetTryDifficultySequenceData(this DataManager d, int g, int l) => d.GetData<TryDifficultySequenceData>(K.TryDifficultySequenceData, new DoubleID(g, l));
    public static MissionData? GetMissionData(this DataManager d, int id) => d.GetData<MissionData>(K.MissionData, id);
    public static LevelCategoryData? GetLevelCategoryData(this DataManager d, int id) => d.GetData<LevelCategoryData>(K.LevelCategoryData, id);
    public static CountryTierData? GetCountryTierData(this DataManager d, string c) => null;
    public static List<ContentsEventFrameDealData> GetContentEventFrameDealData(this DataManager d, int id) => [];
    public static List<ForestLeagueRewardData> GetForestLeagueRankRewardList(this DataManager d) => [];
    public static List<ShopItemData> GetAllShopItemDataList(this DataManager d) => [.. d.GetDatas<ShopItemData>(K.ShopItemData)];
    public static ShopItemData? GetShopItemData(this DataManager d, int id) => d.GetData<ShopItemData>(K.ShopItemData, id);
    public static InAppPurchaseData? GetIAPData(this DataManager d, int id) => d.GetData<InAppPurchaseData>(K.InAppPurchaseData, id);
    public static VersionData? GetVersionData(this DataManager d, string v) => d.GetData<VersionData>(K.VersionData, v);
    public static TutorialData? FindTutorialData(this DataManager d, LevelIDType t, int g, int l, TutorialConditionType c) => null;
    public static List<EpisodeMergeGoalData> GetEpisodeMergeGoalDataList(this DataManager d, int id) => [];
    /// <summary>
    /// Zero for a missing row agrees with IsOpenContentsLevel, which calls such contents open.
    /// </summary>
    public static int GetContentsOpenLevel(this DataManager d, ContentsOpenType t) => d.FindContentsOpenData(t)?.openLevel ?? 0;
    public static List<WinStreakData> GetSortedWinStreakDataList(this DataManager d) => [.. d.GetDatas<WinStreakData>(K.WinStreakData).OrderBy(r => r.streak)];
    public static DisplayDifficultyData? FindDisplayDifficultyData(this DataManager d, DisplayDifficultyType type) => Array.Find(d.GetDatas<DisplayDifficultyData>(K.DisplayDifficultyData), r => r.displayDifficultyType == type);
    public static GameRewardData? GetRewardData(this DataManager d, int id) => d.GetData<GameRewardData>(K.GameRewardData, id);
    public static NonCashShopData? GetNonCashShopData(this DataManager d, int id) => d.GetData<NonCashShopData>(K.NonCashShopData, id);
}
