namespace Fernwick;

/// <summary>The player's progress from the last chest of the host to the next one.</summary>
public sealed class MilestoneProgress : ALevelProgress
{
    static IEnumerable<int> Chests =>
        DataManager.I.GetDatas<LevelMilestoneRewardData>().Select(static row => row.ID);

    public override bool IsFor(int levelCategoryID) => levelCategoryID == LevelCategory.Main;

    public override State? Of(PlayerView player)
    {
        var next = FindNext(player);
        if (next == 0) return null;
        var last = FindBefore(next);
        return new(player.Level - 1 - last, next - last, Picture.Get("skills/lantern_gold"));
    }

    public override State? FindEnd(LostLevel level) =>
        Of(level.Player, level.CategoryID) is { } state && state.Goal - state.Value == 1 ? state with { Value = state.Goal } : null;

    public override GameRewardData? GetPrize(PlayerView player) =>
        DataManager.I.GetRewardData(DataManager.I.GetLevelMilestoneRewardData(FindNext(player))?.rewardID ?? 0);

    public override string DescribePrize(PlayerView player) => StringDataManager.I.GetString("milestone_reward.waits", FindNext(player));

    public override void Open() => PrePlay.ShowPrePlay();

    /// <summary>Returns the level of the next chest, or of one that was reached but not opened yet; 0 after the last chest.</summary>
    static int FindNext(PlayerView player) => FindFrom(LevelStarts.HasMilestoneReward(player) ? player.Level - 1 : player.Level);

    // ---- chests by their levels; 0 for none

    public static int FindBefore(int level) => Chests.Where(chest => chest < level).DefaultIfEmpty().Max();
    public static int FindFrom(int level) => Chests.Where(chest => chest >= level).DefaultIfEmpty().Min();
}
