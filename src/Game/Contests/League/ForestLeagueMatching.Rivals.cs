namespace Fernwick;

/// The best of the invented players keep up with somebody who suddenly plays much: a league is open until its last day.
public sealed partial class ForestLeagueMatching
{
    const int RivalsWhoKeepUp = 2;

    /// Of the player's stars, in parts of 10,000. They stay behind while the player wins. What they add while the player rests may
    /// lead them past, so narrowly that the next win or two make up for it.
    const int LeastShare = 8800, MostShare = 9700, ShareForRest = 800;
    const double HoursOfRest = 8;

    /// All stars before the latest are theirs, too: a lead grows no further.
    const int LatestStars = 50;

    /// It follows from the player's stars and last win alone, so it is the same whenever and wherever the player looks.
    void KeepUp(List<Competitor> competitors)
    {
        var (league, now) = (Contests.forestLeagueData, GameTimeManager.UtcNow);
        var won = league.GetTotalScore();
        // Who leads on the last day is not overtaken in their sleep.
        var lastDay = End.AddDays(-1);
        var rest = Math.Clamp(((now < lastDay ? now : lastDay).Ticks - league.lastUpdateTicks) / (HoursOfRest * TimeSpan.TicksPerHour), 0, 1);
        foreach (var rival in competitors.Where(static competitor => competitor.IsInvented() && !competitor.lockUpdate)
            .OrderByDescending(static rival => rival.currentScore - rival.startScore).Take(RivalsWhoKeepUp))
        {
            var share = LuckOf(rival, won).Range(LeastShare, MostShare) + ShareForRest * rest;
            var score = rival.startScore + won - (int)Math.Ceiling(Math.Min(won, LatestStars) * (1 - share / 10000));
            if (score > rival.currentScore) (rival.currentScore, rival.lastUpdateTicks) = (score, now.Ticks);
        }
    }

    /// What is left to chance, but the same on every computer.
    static Rng LuckOf(Competitor competitor, int moment) => new(Portraits.HashOf($"{competitor.GetID()} {moment}"));
}
