namespace Fernwick;

/// What a won level has changed in the league: who was passed or has passed, and whom to catch next, or who follows.
public sealed class UILeagueNews : Component
{
    Image _portrait = null!;
    Text _txtNews = null!;

    /// Nothing without a league that the level counted for.
    public void SetInfo(PlayerView? before, PlayerView? after)
    {
        Node.Active = before is not null && after is not null && IsRunning(before) && IsRunning(after);
        if (!Node.Active) return;
        var (old, now) = (ForestLeagueStandings.GetForestLeagueStandings(before!), ForestLeagueStandings.GetForestLeagueStandings(after!));
        var (place, oldPlace) = (PlaceIn(now), PlaceIn(old));
        // Of several, the best one who was passed, and the one to catch first.
        var rival = place < oldPlace ? now.Skip(place + 1).First(row => old.FindIndex(other => other.ID == row.ID) < oldPlace)
            : place > oldPlace ? now.Take(place).Last(row => old.FindIndex(other => other.ID == row.ID) > oldPlace) : null;
        var change = rival is null ? "" : $"<b>{StringDataManager.I.GetString(place < oldPlace ? "league.passed" : "league.passed_by", rival.NickName)}</b>\n";
        _portrait.Picture = (rival ?? now[place == 0 ? 1 : place - 1]).Portrait;
        _txtNews.Value = change + Describe(now, rival);
    }

    static bool IsRunning(PlayerView player) => ForestLeagueStandings.GetForestLeagueStage(player) == ForestLeagueStage.Running;
    static int PlaceIn(List<RankingRow> standings) => standings.FindIndex(static row => row.IsMe);

    static string Describe(List<RankingRow> standings, RankingRow? told)
    {
        if (RankingRow.GetNextPlace(standings) is var (missing, rank)) return StringDataManager.I.GetString("league.next", missing, rank);
        var lead = standings[0].Score - standings[1].Score;
        return lead == 0 || standings[1] == told ? StringDataManager.I.GetString("contest.leads")
            : StringDataManager.I.GetString("league.followed", standings[1].NickName, lead);
    }
}
