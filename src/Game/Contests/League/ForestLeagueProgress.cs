namespace Fernwick;

/// The player's place in the league.
public sealed class ForestLeagueProgress : ALevelProgress
{
    public override bool IsMultiplied(State state) => true;

    public override State? Of(PlayerView player)
    {
        if (ForestLeagueStandings.GetForestLeagueStage(player) != ForestLeagueStage.Running) return null;
        var rank = player.Contests.CalculateForestLeagueRanking();
        return new(player.Contests.forestLeagueData.GetTotalScore(), 0, Picture.Get("ui/star"),
            Text: StringDataManager.I.GetString("contest.place", rank), Rank: rank);
    }
}
