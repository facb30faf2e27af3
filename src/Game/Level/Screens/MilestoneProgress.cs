namespace Fernwick;

/// The chest that the host keeps behind the next few levels. Once there are parades, enough else counts levels.
public sealed class MilestoneProgress : ALevelProgress
{
    const int Levels = 5;

    public override bool IsFor(int levelCategoryID) => levelCategoryID == LevelCategory.MAIN;

    public override State? Of(PlayerView player)
    {
        for (var left = LevelStarts.HasMilestoneReward(player) ? 0 : 1; left <= Levels; left++)
        {
            var milestone = player.Level - 1 + left;
            if (milestone >= DataManager.I.GetContentsOpenLevel(ContentsOpenType.NeverEndingParade)) return null;
            if (DataManager.I.GetLevelMilestoneRewardData(milestone) is not null) return new(Levels - left, Levels, Picture.Get("skills/lantern_gold"));
        }
        return null;
    }
}
