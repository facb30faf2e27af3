using System.Globalization;

namespace Balance;

/// What the fair gives to players of different kinds, and what they spend, as tables for docs/economy.md. Each figure is that of the middle player.
static class FairReport
{
    static readonly (string Name, int Minutes, bool IsCareless)[] kinds =
        [("10 minutes a day", 10, false), ("30 minutes", 30, false), ("90 minutes", 90, false), ("30 minutes, careless", 30, true)];

    public static void Print(int days, int players)
    {
        var all = kinds.Select(kind => PlayAll(days, players, kind.Minutes, kind.IsCareless)).ToArray();
        var names = all.SelectMany(static group => group).SelectMany(static one => one.Ledger.Names).Distinct().ToArray();

        PrintHead("A day brings: coins / energy / boosters");
        foreach (var name in names) PrintPurses(name, one => one.Ledger.Gained(name));
        PrintPurses("**together**", one => names.Aggregate(new Purse(), (sum, name) => sum + one.Ledger.Gained(name)));
        PrintHead("A day costs");
        foreach (var name in names) PrintPurses(name, one => one.Ledger.Spent(name));
        PrintPurses("**together**", one => names.Aggregate(new Purse(), (sum, name) => sum + one.Ledger.Spent(name)));

        PrintHead("");
        PrintRow("levels won a day", static one => (double)one.Wins / one.DaysWithLevels, "F1");
        PrintRow("days until all levels are won", static one => one.DaysWithLevels, "F0");
        foreach (var day in (int[])[7, 14, 30, days]) if (day <= days) PrintRow($"coins after {day} days", one => one.CoinsAfter(day), "F0");
        PrintRow("visits that ended without hearts", static one => one.VisitsWithoutHearts, "F0");
        for (var island = 0; island < 3; island++) PrintRow($"island {island + 1} built, day", one => one.IslandDays.ElementAtOrDefault(island), "F1");
        PrintRow("longest wait for a landmark, days", static one => one.LongestWait, "F0");
        PrintRow("first thing built in, minutes on the board", static one => one.FirstGoal, "F1");
        PrintRow("first landmark, minutes on the board", static one => one.FirstLandmark, "F1");
        foreach (var g in all) Console.WriteLine(string.Join(" ", g[0].LandmarkDays) + "   | " + string.Join(" ", g[1].LandmarkDays)); PrintRow("full boards", static one => one.FullBoards, "F0");

        void PrintHead(string title) => Console.WriteLine($"\n| {title} | {string.Join(" | ", kinds.Select(static kind => kind.Name))} |\n|---|{string.Concat(kinds.Select(static _ => "---:|"))}");

        void PrintPurses(string name, Func<FairJourney, Purse> of)
        {
            var cells = all.Select(group => (Coins: group.Average(one => of(one).Coins / (double)one.DaysWithLevels), Energy: group.Average(one => of(one).Energy / (double)one.DaysOfBuilding), Boosters: group.Average(one => of(one).Boosters / (double)one.DaysWithLevels))).ToArray();
            if (cells.Any(static cell => cell != default)) Console.WriteLine($"| {name} | {string.Join(" | ", cells.Select(static cell => string.Create(CultureInfo.InvariantCulture, $"{cell.Coins:F0} / {cell.Energy:F0} / {cell.Boosters:F1}")))} |");
        }

        void PrintRow(string name, Func<FairJourney, double> of, string format) =>
            Console.WriteLine($"| {name} | {string.Join(" | ", all.Select(group => Middle(group, of).ToString(format, CultureInfo.InvariantCulture)))} |");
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

    static double Middle(FairJourney[] group, Func<FairJourney, double> of) => group.Select(of).Order().ElementAt(group.Length / 2);
}
