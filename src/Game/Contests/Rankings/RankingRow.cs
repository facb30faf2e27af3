namespace Fernwick;

/// Somebody in a ranking, as a row or a podium shows them.
public sealed record RankingRow(string? ID, string? NickName, long Score, bool IsMe = false)
{
    /// From 1.
    public int Rank { get; init; }

    /// Where only the best are known, all others stand behind them.
    public int MostPlaces { get; init; } = int.MaxValue;

    /// The animal that they have chosen.
    public int Face { get; init; }
    public Picture Portrait { get => field ?? Portraits.Of(ID, NickName, Face); init; }

    /// What is counted.
    public Picture? ScoreIcon { get; init; }

    /// What the rank would bring now.
    public GameRewardData? Reward { get; init; }
    public Picture? Prize { get; init; }
    public RewardBoxType Box { get; init; }

    /// What they have won since the player last did, and whether they have won nothing for a day.
    public long Gain { get; init; }
    public bool IsResting { get; init; }

    /// Not every ranking has a place for it.
    public void ShowGain(Text? text)
    {
        text?.Node.Active = Gain > 0;
        text?.SetNumber(Gain, "+#,0");
    }

    /// What a streak adds to that, and how long the player's is.
    public GameRewardData? More { get; init; }
    public int Streak { get; init; }

    /// How many are wanted; 0 for as many as possible.
    public int Goal { get; init; }

    /// Beside the score, such as trophies in the world's ranking.
    public long Extra { get; init; }

    /// Also when there is none: behind the last level it is all that leads on.
    public bool ShowsExtra { get => field || Extra > 0; init; }

    /// On the player's own row: what there is to catch next, and how many places they have climbed since the last look.
    public string Next { get; init; } = "";
    public int Climbed { get; init; }

    static readonly string[] places = ["contest.first", "contest.second", "contest.third"];

    /// So many places have one.
    public static int Medals => places.Length;
    public bool HasMedal => Rank <= Medals;
    public string PlaceName => StringDataManager.I.GetString(HasMedal ? places[Rank - 1] : "contest.place", Rank);

    /// What the end of a contest sounds like to whoever has this rank.
    public static string JingleOf(int rank) =>
        rank == 1 ? "sfx_contest_first" : rank <= places.Length ? "sfx_contest_placed" : "sfx_common_complete";

    static readonly (string Picture, RewardBoxType Box)[] prizes =
    [
        ("chest_gold", RewardBoxType.LeagueTop3), ("chest_silver", RewardBoxType.PonyRace2nd), ("chest_wood", RewardBoxType.PonyRace3rd),
        ("gift_silver", RewardBoxType.LeagueAfter4), ("gift_wood", RewardBoxType.Fix),
    ];

    /// Prizes look the less, the more ranks stand before theirs in the table. The player opens the box that was seen there.
    public static (Picture Picture, RewardBoxType Box) PrizeOf(int tier)
    {
        var (picture, box) = prizes[Math.Clamp(tier, 0, prizes.Length - 1)];
        return (Picture.Get($"rewards/{picture}_closed"), box);
    }

    public static Picture OpenedPrizeOf(int tier) => Picture.Get($"rewards/{prizes[Math.Clamp(tier, 0, prizes.Length - 1)].Picture}_open");

    /// The least that leads past somebody, and the place that they bring. Null for who is first.
    public static (long Missing, int Rank)? GetNextPlace(List<RankingRow> standings)
    {
        if (standings.FindIndex(static row => row.IsMe) is not (> 0 and var place)) return null;
        var (me, ahead) = (standings[place], standings[place - 1]);
        // Of equals, who was there first stays ahead.
        var score = ahead.Score + (me.Extra > ahead.Extra ? 0 : 1);
        return (score - me.Score, 1 + standings.Take(place).Count(row => row.Score > score || row.Score == score && row.Extra >= me.Extra));
    }

    /// Who came in next behind a player among the first three. Empty for all others.
    public static string FindBeaten(List<RankingRow> standings) =>
        standings.Find(static row => row.IsMe) is { HasMedal: true } me ? standings.ElementAtOrDefault(me.Rank)?.NickName ?? "" : "";

    /// How safe the first place is.
    public static string DescribeLead(List<RankingRow> standings) =>
        standings is [var me, var follower, ..] && me.Score > follower.Score
            ? StringDataManager.I.GetString("contest.leads_by", me.Score - follower.Score) : StringDataManager.I.GetString("contest.leads");

    /// The same for whose score can't grow: the least of the extra that leads past an equal. Null where that is more than anybody can have.
    public static (long Missing, int Rank)? GetNextPlaceByExtra(List<RankingRow> standings, long most)
    {
        if (standings.FindIndex(static row => row.IsMe) is not (> 0 and var place)) return null;
        var (me, ahead) = (standings[place], standings[place - 1]);
        var extra = ahead.Extra + 1;
        return ahead.Score > me.Score || extra > most ? null
            : (extra - me.Extra, 1 + standings.Take(place).Count(row => row.Score > me.Score || row.Extra >= extra));
    }

    /// Gives a rank to each, in their order, and what it would bring now. A prize is for its rank and for those above it that no earlier one has.
    public static List<RankingRow> MakeStandings(IEnumerable<RankingRow> ordered,
        List<(int Rank, int RewardID)> rewards)
    {
        var rows = ordered.ToArray();
        var names = Names.OfAll(Array.ConvertAll(rows, static row => (row.ID, row.NickName)));
        var portraits = Portraits.OfAll([.. rows.Select((row, i) => (row.ID, names[i], row.Face))]);
        return [.. rows.Select((row, i) =>
        {
            row = row with { Rank = i + 1, Portrait = portraits[i], NickName = names[i] };
            if (rewards.FindIndex(reward => reward.Rank > i) is not (>= 0 and var tier)) return row;
            var (picture, box) = PrizeOf(tier);
            return row with { Prize = picture, Box = box, Reward = DataManager.I.GetRewardData(rewards[tier].RewardID) };
        })];
    }
}
