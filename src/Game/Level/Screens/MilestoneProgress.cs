namespace Fernwick;

/// The way from the last chest of the host to the next one. Once there are parades, enough else counts levels.
public sealed class MilestoneProgress : ALevelProgress
{
    public override bool IsFor(int levelCategoryID) => levelCategoryID == LevelCategory.MAIN;

    public override State? Of(PlayerView player)
    {
        var next = FindNext(player);
        if (next == 0) return null;
        var last = FindChest(next - 1, -1);
        return new(player.Level - 1 - last, next - last, Picture.Get("skills/lantern_gold"));
    }

    public override GameRewardData? GetPrize(PlayerView player) =>
        DataManager.I.GetRewardData(DataManager.I.GetLevelMilestoneRewardData(FindNext(player))?.rewardID ?? 0);

    /// One that was reached and not opened yet comes first.
    static int FindNext(PlayerView player) => FindChest(LevelStarts.HasMilestoneReward(player) ? player.Level - 1 : player.Level, 1);

    /// Answers 0 if there is none that way.
    static int FindChest(int level, int step)
    {
        for (var end = DataManager.I.GetContentsOpenLevel(ContentsOpenType.NeverEndingParade); level > 0 && level < end; level += step)
        {
            if (DataManager.I.GetLevelMilestoneRewardData(level) is not null) return level;
        }
        return 0;
    }
}
