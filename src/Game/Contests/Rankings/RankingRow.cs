namespace Fernwick;

/// <summary>A player in a ranking, with all that a row or a podium shows.</summary>
public sealed record RankingRow(string? ID, string? NickName, long Score, bool IsMe = false)
{
    /// <summary>Place in the ranking; 1 is the first.</summary>
    public int Rank { get; init; }

    /// <summary>Places whose players are known. All other players are behind them.</summary>
    public int MostPlaces { get; init; } = int.MaxValue;

    /// <summary>Number of the animal that the player has chosen, from 1.</summary>
    public int Face { get; init; }
    public Picture Portrait { get => field ?? Portraits.Of(ID, NickName, Face); init; }

    /// <summary>Score that the player reads. In the ranking of levels, `Score` is one more for players who have won the last level.</summary>
    public long ShownScore { get => field > 0 ? field : Score; init; }

    /// <summary>Icon of the things that the score counts, such as stars.</summary>
    public Picture? ScoreIcon { get; init; }

    /// <summary>Reward for this place.</summary>
    public GameRewardData? Reward { get; init; }
    public Picture? Prize { get; init; }
    public RewardBoxType Box { get; init; }

    /// <summary>`Gain`: what the rival has won since the player's last win.
    /// `IsResting`: true if the rival has won nothing for a day of a running league.</summary>
    public long Gain { get; init; }
    public bool IsResting { get; init; }

    /// <summary>Shows `Gain`. `text`: null in rankings that don't show it.</summary>
    public void ShowGain(Text? text)
    {
        text?.Node.Active = Gain > 0;
        text?.SetNumber(Gain, "+#,0");
    }

    /// <summary>Additional reward for the player's streak, and its length.</summary>
    public GameRewardData? More { get; init; }
    public int Streak { get; init; }

    /// <summary>Score that wins the contest; 0 if there is no limit.</summary>
    public int Goal { get; init; }

    /// <summary>A second score, such as the trophies in the world's ranking.</summary>
    public long Extra { get; init; }

    /// <summary>True if `Extra` is shown. After the last level it is shown even if it is 0,
    /// because nothing else leads to a better place then.</summary>
    public bool ShowsExtra { get => field || Extra > 0; init; }

    /// <summary>Only in the player's own row: what the next place needs, and how many places the player has climbed since the last look.</summary>
    public string Next { get; init; } = "";
    public int Climbed { get; init; }

    static readonly string[] _places = ["contest.first", "contest.second", "contest.third"];

    /// <summary>Number of places with a medal.</summary>
    public static int Medals => _places.Length;
    public bool HasMedal => Rank <= Medals;
    public string PlaceName => StringDataManager.I.GetString(HasMedal ? _places[Rank - 1] : "contest.place", Rank);

    /// <summary>Returns the sound that a player with this place hears at the end of a contest.</summary>
    public static string JingleOf(int rank) =>
        rank == 1 ? "sfx_contest_first" : rank <= _places.Length ? "sfx_contest_placed" : "sfx_common_complete";

    static readonly (string Picture, RewardBoxType Box)[] _prizes =
    [
        ("chest_gold", RewardBoxType.LeagueTop3), ("chest_silver", RewardBoxType.PonyRace2nd), ("chest_wood", RewardBoxType.PonyRace3rd),
        ("gift_silver", RewardBoxType.LeagueAfter4), ("gift_wood", RewardBoxType.Fix),
    ];

    /// <summary>Returns the picture of a prize, and the box that the player opens later. `tier`: number of better prizes in the table.</summary>
    public static (Picture Picture, RewardBoxType Box) PrizeOf(int tier)
    {
        var (picture, box) = _prizes[Math.Clamp(tier, 0, _prizes.Length - 1)];
        return (Picture.Get($"rewards/{picture}_closed"), box);
    }

    public static Picture OpenedPrizeOf(int tier) => Picture.Get($"rewards/{_prizes[Math.Clamp(tier, 0, _prizes.Length - 1)].Picture}_open");

    /// <summary>Returns the points that the player needs to pass the next rival, and the place that they bring.
    /// Null for a player who leads.</summary>
    public static (long Missing, int Rank)? GetNextPlace(List<RankingRow> standings)
    {
        if (standings.FindIndex(static row => row.IsMe) is not (> 0 and var place)) return null;
        var (me, ahead) = (standings[place], standings[place - 1]);
        // With equal points, the one who had them first stays ahead.
        var score = ahead.Score + (me.Extra > ahead.Extra ? 0 : 1);
        return (score - me.Score, 1 + standings.Take(place).Count(row => row.Score > score || row.Score == score && row.Extra >= me.Extra));
    }

    /// <summary>Returns the name of the rival behind the player, if the player is among the first three; else an empty text.</summary>
    public static string FindBeaten(List<RankingRow> standings) =>
        standings.Find(static row => row.IsMe) is { HasMedal: true } me ? standings.ElementAtOrDefault(me.Rank)?.NickName ?? "" : "";

    /// <summary>Returns the text for a player who leads, with the points ahead of the next one.</summary>
    public static string DescribeLead(List<RankingRow> standings) =>
        standings is [var me, var follower, ..] && me.Score > follower.Score
            ? StringDataManager.I.GetString("contest.leads_by", me.Score - follower.Score) : StringDataManager.I.GetString("contest.leads");

    /// <summary>Like `GetNextPlace`, for players whose score can't grow: returns what they need of `Extra`. Null if the next rival can't be passed
    /// with `most` points of `Extra`.</summary>
    public static (long Missing, int Rank)? GetNextPlaceByExtra(List<RankingRow> standings, long most)
    {
        if (standings.FindIndex(static row => row.IsMe) is not (> 0 and var place)) return null;
        var (me, ahead) = (standings[place], standings[place - 1]);
        var extra = ahead.Extra + 1;
        return ahead.Score > me.Score || extra > most ? null
            : (extra - me.Extra, 1 + standings.Take(place).Count(row => row.Score > me.Score || row.Extra >= extra));
    }

    /// <summary>Gives each row its place, name and portrait, and the reward for that place. Each reward is for its rank, and for all better places
    /// without a reward of their own.</summary>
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
