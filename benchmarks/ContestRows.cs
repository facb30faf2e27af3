using Game.Tests;

/// <summary>Counts how often a player is first in a contest with invented rivals. Until then, the player has won `UsualPace` levels a day.</summary>
static class ContestRows
{
    const int Contests = 60;
    const double UsualPace = 5, AllInARow = double.PositiveInfinity;

    public static void Run(Bench bench)
    {
        // Players who play less than usual should have a small chance, usual players a fair one, and those who play more a good one.
        AtMost("league: first, at half the usual pace", 15, PlayLeague, 0.5);
        AtLeast("league: first, playing as usual", 10, PlayLeague, 1);
        AtLeast("league: first, at 1.5 times the usual pace", 70, PlayLeague, 1.5);
        AtLeast("race: first, playing as usual", 20, Contestant.PlayRace, 1);
        AtMost("race: first, winning its levels in a row", 95, Contestant.PlayRace, AllInARow);

        void AtMost(string name, double most, Func<double, double, Random, int> contest, double part)
        {
            if (bench.Wants(name)) bench.AtMost(name, most, FirstPlaces(contest, part), "%");
        }

        void AtLeast(string name, double least, Func<double, double, Random, int> contest, double part)
        {
            if (bench.Wants(name)) bench.AtLeast(name, least, FirstPlaces(contest, part), "%");
        }
    }

    static int PlayLeague(double usualPace, double part, Random random) => Contestant.PlayLeague(usualPace, usualPace * part, random);

    static double FirstPlaces(Func<double, double, Random, int> contest, double part)
    {
        var random = new Random(1);
        return Enumerable.Range(0, Contests).Count(_ => contest(UsualPace, part, random) == 1) * 100.0 / Contests;
    }
}
