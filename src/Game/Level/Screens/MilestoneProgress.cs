namespace Fernwick;

/// The way from the last chest of the host to the next one. Once there are parades, enough else counts levels.
public sealed class MilestoneProgress : ALevelProgress
{
    public override bool IsFor(int levelCategoryID) => levelCategoryID == LevelCategory.MAIN;

    public override State? Of(PlayerView player)
    {
        var won = player.Level - 1;
        var next = FindChest(LevelStarts.HasMilestoneReward(player) ? won : won + 1, 1);
        if (next == 0) return null;
        var last = FindChest(next - 1, -1);
        return new(won - last, next - last, Picture.Get("skills/lantern_gold"));
    }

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
