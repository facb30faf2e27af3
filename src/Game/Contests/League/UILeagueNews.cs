namespace Fernwick;

/// What a won level has changed in the league: who was passed or has passed, and whom to catch next, or who follows.
public sealed class UILeagueNews : Component
{
    Image _portrait = null!;
    Text _txtNews = null!;

    /// Nothing without a league for which the level counted.
    public void SetInfo(PlayerView? before, PlayerView? after)
    {
        Node.Active = before is not null && after is not null && IsRunning(before) && IsRunning(after);
        if (!Node.Active) return;
        var (old, now) = (ForestLeagueStandings.GetForestLeagueStandings(before!), ForestLeagueStandings.GetForestLeagueStandings(after!));
        var (place, isUp, rival) = (PlaceIn(now), PlaceIn(now) < PlaceIn(old), FindRival(old, now));
        _portrait.Picture = (rival ?? now[place == 0 ? 1 : place - 1]).Portrait;
        var change = rival is null ? "" : StringDataManager.I.GetString(isUp ? "league.passed" : "league.passed_by", rival.NickName) + "\n";
        _txtNews.Value = change + Describe(now, rival);
    }

    static bool IsRunning(PlayerView player) => ForestLeagueStandings.GetForestLeagueStage(player) == ForestLeagueStage.Running;
    static int PlaceIn(List<RankingRow> standings) => standings.FindIndex(static row => row.IsMe);

    /// The best of those who were passed, or the next of those who have passed.
    internal static RankingRow? FindRival(List<RankingRow> old, List<RankingRow> now)
    {
        var (place, oldPlace) = (PlaceIn(now), PlaceIn(old));
        return place < oldPlace ? now.Skip(place + 1).FirstOrDefault(row => WasAt(row) is >= 0 and var was && was < oldPlace)
            : place > oldPlace ? now.Take(place).LastOrDefault(row => WasAt(row) > oldPlace) : null;

        // Others may have joined meanwhile.
        int WasAt(RankingRow row) => old.FindIndex(other => other.ID == row.ID);
    }

    static string Describe(List<RankingRow> standings, RankingRow? told)
    {
        if (RankingRow.GetNextPlace(standings) is var (missing, rank)) return StringDataManager.I.GetString("league.next", missing, rank);
        var lead = standings[0].Score - standings[1].Score;
        return lead == 0 || standings[1] == told ? StringDataManager.I.GetString("contest.leads")
            : StringDataManager.I.GetString("league.followed", standings[1].NickName, lead);
    }
}
