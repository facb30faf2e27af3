using System.Globalization;
using System.Text.RegularExpressions;
using Fernwick;

namespace Balance;

/// One player's way over all islands, by the real rules of the merge board. Levels are won as often as docs/difficulty.md says.
sealed class IslandJourney
{
    // How people play: seconds for a level's move and for what lies between two levels. What is new takes twice as long.
    const double MoveSeconds = 3.4, PauseSeconds = 30, NewFor = 300;
    const int LongestDays = 200;

    internal static readonly (int Moves, double Won)[] Levels =
        [.. File.ReadLines("docs/difficulty.md").Select(static line => Regex.Match(line, @"^\| \d+ \| (\d+) \| (\d+) %"))
            .Where(static row => row.Success)
            .Select(static row => (int.Parse(row.Groups[1].Value, CultureInfo.InvariantCulture),
                int.Parse(row.Groups[2].Value, CultureInfo.InvariantCulture) / 100.0))];

    static ConstData Constants => ConstDataManager.I.Data;

    readonly DateTime start = new(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc);
    int level = 6, losses;
    double boardSeconds;

    // Minutes on the board until something was built in, and until the first landmark stood; days until each island was built.
    public double FirstGoal { get; private set; }
    public double FirstLandmark { get; private set; }
    public List<double> Days { get; } = [];
    public int FullBoards { get; private set; }

    double DaysFor(int island) => Days.Count <= island ? double.NaN : Days[island] - (island == 0 ? 0 : Days[island - 1]);

    /// The tenth, the middle and the last tenth but one of so many players.
    public static void Print(int players, float slips, double minutes, int visits)
    {
        var all = new IslandJourney[players];
        Parallel.For(0, players, new() { MaxDegreeOfParallelism = 4 }, number =>
        {
            using var board = new HeadlessMerge((ulong)number, slips);
            (all[number] = new()).Go(board, minutes * 60 / visits, visits);
        });
        Say("minutes to the first thing built in", static one => one.FirstGoal);
        Say("minutes to the first landmark", static one => one.FirstLandmark);
        for (var island = 0; island < 3; island++) Say($"days for island {island + 1}", one => one.DaysFor(island));
        Say("full boards", static one => one.FullBoards);

        void Say(string what, Func<IslandJourney, double> of)
        {
            var values = all.Select(of).Order().ToArray();
            Console.WriteLine($"{what,-38} {values[players / 10],6:F1} {values[players / 2],6:F1} {values[players * 9 / 10],6:F1}");
        }
    }

    public void Go(HeadlessMerge board, double visitSeconds, int visits)
    {
        board.Record.AddEnergy_Rewarded((level - 1) * Constants.successRewardEnergyBase);
        for (var visit = 0; visit < LongestDays * visits && Days.Count < 3; visit++)
        {
            var from = start.AddDays(visit / visits).AddHours(visits == 1 ? 12 : 8 + visit % visits * 12.0 / (visits - 1));
            board.Now = from > board.Now ? from : board.Now;
            for (var end = board.Now.AddSeconds(visitSeconds); board.Now < end && Days.Count < 3;)
            {
                PlayBoard(board, end);
                if (board.Now < end) PlayLevel(board);
            }
        }
    }

    void PlayBoard(HeadlessMerge board, DateTime end)
    {
        while (board.Now < end)
        {
            NetworkLogic.RefillEnergy(board.Record, board.Now);
            var landmarks = CountLandmarks(board);
            if (MainAssetCommon.CheckComplete(board.MergeData) && DataManager.I.GetEpisodeData(board.MergeData.currentEpisodeID + 1)?.releaseLevel > level) return;
            var deed = board.Play();
            if (deed == MergeDeed.Nothing) return;
            var seconds = SecondsFor(deed) * (boardSeconds < NewFor ? 2 : 1);
            boardSeconds += seconds;
            board.Now = board.Now.AddSeconds(seconds);
            if (deed is MergeDeed.Store or MergeDeed.Dispose) FullBoards++;
            if (deed == MergeDeed.Feed && FirstGoal == 0) FirstGoal = boardSeconds / 60;
            if (CountLandmarks(board) > landmarks && FirstLandmark == 0) FirstLandmark = boardSeconds / 60;
            if (deed == MergeDeed.Feed && MainAssetCommon.CheckComplete(board.MergeData)) Days.Add((board.Now - start).TotalDays - 1 / 3.0);
        }
    }

    static double SecondsFor(MergeDeed deed) => deed switch
    {
        MergeDeed.Spawn => 0.9,
        MergeDeed.Take => 1.2,
        MergeDeed.Merge => 1.4,
        MergeDeed.Feed => 1.5,
        MergeDeed.Sail => 15,
        _ => 2,
    };

    static int CountLandmarks(HeadlessMerge board) =>
        board.MergeData.mergeBaseElementDataList.Count(static element => Common.IsMergeElementID_Goal(element.ID));

    /// Each loss makes the next try a little easier.
    void PlayLevel(HeadlessMerge board)
    {
        if (level > Levels.Length)
        {
            board.Now = board.Now.AddMinutes(1);
            return;
        }
        var (moves, won) = Levels[level - 1];
        board.Now = board.Now.AddSeconds(moves * MoveSeconds + PauseSeconds);
        if (board.World.Random.Value >= won + losses * 0.12 * (1 - won)) losses++;
        else
        {
            board.Record.AddEnergy_Rewarded(Constants.successRewardEnergyBase * (level < 15 ? 1 : level % 10 == 0 ? 3 : level % 10 == 5 ? 2 : 1));
            (level, losses) = (level + 1, 0);
        }
    }
}
