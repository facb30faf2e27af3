using System.Globalization;

namespace Balance;

/// <summary>Prints the gains and costs of different kinds of players at the fair, as tables for docs/economy-measured.md. The numbers for a day are
/// averages of all players; all other numbers are those of the median player.</summary>
static class FairReport
{
    static readonly (string Name, int Minutes, bool IsCareless)[] _kinds =
    [
        ("10 minutes a day", 10, false), ("20 minutes", 20, false), ("30 minutes", 30, false), ("60 minutes", 60, false), ("90 minutes", 90, false),
        ("30 minutes, careless", 30, true),
    ];

    public static void Print(int days, int players)
    {
        var all = _kinds.Select(kind => PlayAll(days, players, kind.Minutes, kind.IsCareless)).ToArray();
        var names = all.SelectMany(static group => group).SelectMany(static one => one.Ledger.Names).Distinct().ToArray();
        PrintPurses("A day brings", names, static (ledger, name) => ledger.Gained(name));
        PrintPurses("A day costs", names, static (ledger, name) => ledger.Spent(name));

        PrintHead("");
        PrintRow("Levels won a day", "F0", static one => (double)one.Wins / one.DaysWithLevels);
        PrintRow("Each counts for missions", "F1", static one => one.MissionRate);
        PrintRow("Levels begun with free power-ups", "P0", static one => one.FreeStarts);
        PrintRow("Levels begun in double time", "P0", static one => one.DoubleStarts);
        PrintRow("Days until all levels are won", "F0", static one => one.DaysUntilAllWon);
        PrintRow("Longest stay at one level, days", "F1", static one => one.LongestLevel);
        PrintRow("Lost tries that cost a life", "P0", static one => one.LossesWithPrice);
        PrintRow("Visits that ended without lives", "F0", static one => one.VisitsWithoutLives);
        for (var i = 0; i < all[0][0].IslandCount; i++)
            PrintRow($"Island {i + 1} built after days", "F0", one => one.IslandDays.ElementAtOrDefault(i));
        PrintRow("Of an island's energy, spent before a stall is fully grown", "P0",
            static one => one.Growth.Select(static island => island.Energy).DefaultIfEmpty().Average());
        PrintRow("Buildings on the first island before that", "F0", static one => one.Growth.FirstOrDefault().Buildings);
        PrintRow("Islands built once more", "F0", static one => one.BuiltAgain);
        PrintRow("Longest wait for a building, days", "F0", static one => one.LongestWait);
        PrintRow("Days for a building, once all levels are won", "F1", static one => one.LateLandmarkDays);
        PrintRow("Full boards", "F0", static one => one.FullBoards);
        PrintRow("Stalls that went to rest with energy left", "F0", static one => one.Rests);
        foreach (var day in (int[])[7, 14, 30, 60, 90, 120]) if (day <= days) PrintRow($"Coins after {day} days", "F0", one => one.CoinsAfter(day));
        foreach (var day in (int[])[7, 14, 30, 60, 90, 120])
            if (day <= days) PrintRow($"Boosters after {day} days", "F0", one => one.BoostersAfter(day));
        foreach (var day in (int[])[7, 14, 30, 60, 90, 120])
            if (day <= days) PrintRow($"Things for the fair after {day} days", "F0", one => one.ThingsAfter(day));
        foreach (var day in (int[])[1, 7, 30, 100]) if (day <= days) PrintRow($"Energy after {day} days", "F0", one => one.EnergyAfter(day));
        foreach (var part in (double[])[0.1, 0.5, 0.9])
            PrintRow($"Energy in the evening, {part:P0} of the days", "F0", one => one.EnergyInTheEvening(part));
        PrintRow("First building, minutes on the board", "F1", static one => one.FirstLandmark);

        PrintHead("Coins a day, once all levels are won");
        foreach (var name in all.SelectMany(static group => group).SelectMany(static one => one.LateLedger.Names).Distinct())
            PrintRow(name, "F0", one => one.LateCoins(name));

        PrintHead("Days with something to do / days until the next one / finished / parts won / levels won for a finished one");
        foreach (var name in all.SelectMany(static group => group).SelectMany(static one => one.Events.Keys).Distinct())
            Console.WriteLine($"| {name} | {string.Join(" | ", all.Select(group => ShowEvent(
                [.. group.Select(one => one.Events.GetValueOrDefault(name)).OfType<EventDays>()])))} |");

        void PrintPurses(string title, string[] names, Func<Ledger, string, Purse> of)
        {
            PrintHead($"{title}: coins / energy / boosters");
            foreach (var name in names) Print(name, ledger => of(ledger, name));
            Print("**Together**", ledger => names.Aggregate(new Purse(), (sum, name) => sum + of(ledger, name)));

            void Print(string name, Func<Ledger, Purse> of)
            {
                var cells = all.Select(group => string.Join(" / ",
                    Show(group.Average(one => (double)of(one.Ledger).Coins / one.DaysWithLevels), "F0"),
                    Show(group.Average(one => (double)of(one.Ledger).Energy / one.DaysWithLevels), "F0"),
                    Show(group.Average(one => (double)of(one.Ledger).Boosters / one.DaysWithLevels), "F1"))).ToArray();
                if (cells.Any(static cell => cell != "- / - / -")) Console.WriteLine($"| {name} | {string.Join(" | ", cells)} |");
            }
        }

        void PrintRow(string name, string format, Func<FairJourney, double> of)
        {
            var cells = all.Select(group => Show(group.Select(of).Order().ElementAt(players / 2), format));
            Console.WriteLine($"| {name} | {string.Join(" | ", cells)} |");
        }
    }

    static void PrintHead(string title) => Console.WriteLine($"""

        | {title} | {string.Join(" | ", _kinds.Select(static kind => kind.Name))} |
        |---|{string.Concat(_kinds.Select(static _ => "---:|"))}
        """);

    static string ShowEvent(EventDays[] all)
    {
        var count = all.Sum(static one => one.Count);
        return count == 0 ? "-" : string.Join(" / ", Mean(static one => one.PlayedDays, "F1"), Mean(static one => one.Days, "F1"),
            Mean(static one => one.Done, "P0"), Mean(static one => one.Parts, "F1"),
            (all.Sum(static one => one.Wins) / Math.Max(1, all.Sum(static one => one.Done))).ToString("F1", CultureInfo.InvariantCulture));

        string Mean(Func<EventDays, double> of, string format) => (all.Sum(of) / count).ToString(format, CultureInfo.InvariantCulture);
    }

    static string Show(double value, string format)
    {
        var text = value.ToString(format, CultureInfo.InvariantCulture);
        return text is "0" or "0.0" ? "-" : text;
    }

    static FairJourney[] PlayAll(int days, int players, int minutes, bool isCareless)
    {
        var all = new FairJourney[players];
        Parallel.For(0, players, new() { MaxDegreeOfParallelism = 4 }, number =>
        {
            using var journey = new FairJourney((ulong)number + 1, isCareless);
            for (var day = 0; day < days; day++) journey.PlayDay(day, minutes);
            all[number] = journey;
        });
        return all;
    }
}
