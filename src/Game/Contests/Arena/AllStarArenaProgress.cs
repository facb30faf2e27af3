namespace Fernwick;

/// The player's place in the arena, which only its own rounds change.
public sealed class AllStarArenaProgress : ALevelProgress
{
    public override bool IsFor(int levelCategoryID) => levelCategoryID == LevelCategory.ALLSTARARENA;

    public override State? Of(PlayerView player)
    {
        if (AllStarArenaStandings.GetAllStarArenaStage(player) != AllStarArenaStage.Running) return null;
        var me = AllStarArenaStandings.GetAllStarArenaStandings(player).Find(static row => row.IsMe)!;
        return new((int)me.Score, 0, Picture.Get("rewards/trophy_small"),
            Text: StringDataManager.I.GetString("contest.place", me.Rank), Rank: me.Rank);
    }
}
