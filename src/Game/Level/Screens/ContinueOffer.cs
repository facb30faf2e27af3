namespace Fernwick;

/// <summary>The offer when the moves are used up: its price, its texts, and whether the new moves can be enough to win the level.</summary>
public sealed class ContinueOffer(InGameManager level, int continueCount)
{
    /// <summary>Texts for a level that a single tap could win. This happens often, so there are several texts, which take turns.</summary>
    static readonly string[] _oneTap = ["continue.one_tap", "continue.one_tap_2", "continue.one_tap_3"];

    /// <summary>`PiecesForMove`: pieces that a move with a power-up can clear.
    /// `HitsForMove`: hits on other elements that such a move can bring.</summary>
    const int PiecesForMove = 20, HitsForMove = 6;

    static StringDataManager Texts => StringDataManager.I;
    InGameGoalManager Goals => level.GoalManager;

    /// <summary>Offer for coins; null if the level has none.</summary>
    public ContinueData? Row => level.FindContinueData(0);

    /// <summary>Offer for a video; null if the level has none.</summary>
    public ContinueData? RowForVideo => level.FindContinueData(1);

    public int Moves => Row?.moveCount ?? 0;

    /// <summary>Price in coins; 0 if the continue is free.</summary>
    public int Price => Row is { } row ? Global.Player?.Record.GetPriceOf(row) ?? row.needCoin : 0;
    public bool IsTooDear => Global.Player?.NotEnoughCurrency(CurrencyType.Coin, Price) is true;

    /// <summary>True if this continue costs more than the first one of a level. It also brings more.</summary>
    public bool IsDearerThanFirst => Row?.needCoin > DataManager.I.FindContinueData(0, 0)?.needCoin;

    /// <summary>True if more is missing than the new moves can bring. Then the popup offers no video. If no booster can win the level either, the
    /// popup begins with the question about giving up.</summary>
    public bool IsOutOfReach => Goals.OpenGoals.Exists(goal => Goals.CountHitsLeft(goal)
        > Moves * (ElementResManager.GetElementResource(goal.ID)?.IsPiece() is true ? PiecesForMove : HitsForMove));

    /// <summary>Returns the text about the elements that are missing. For a single element, the text counts its hits.
    /// Warns of elements that still spread.</summary>
    public string DescribeMissing()
    {
        var (things, hits) = (Goals.GetRemainGoalTotal(), Goals.CountHitsLeft());
        if (Goals.IsGrowing) return Texts.GetString("continue.remain_growing", things);
        if (Goals.IsOneTapLeft) return Texts.GetString(_oneTap[(level.StartInfo.releaseLevel + continueCount) % _oneTap.Length]);
        return things == 1 && hits > 1 ? Texts.GetString("continue.remain_hits", hits) : Texts.GetString("continue.remain", things);
    }

    /// <summary>Returns the text that explains how to reach the last open goal. Players who know this goal get the minutes until the next video, or a
    /// kind word. Empty if there is nothing to say.</summary>
    public string DescribeWay()
    {
        var goalID = UIRemainingGoals.FindLast(Goals);
        // The levels of the arena are new to all players, so explain the goal to everybody.
        var isKnown = goalID == 0 || UIRemainingGoals.IsKnown(goalID) && level.StartInfo.levelCategoryID != LevelCategory.AllStarArena;
        var minutes = isKnown && Price > 0 && RowForVideo is not null ? Videos.MinutesLeft(ADManager.SuffixG1) : 0;
        if (minutes > 0) return Texts.GetString("continue.next_video", minutes);
        if (goalID == 0) return "";
        return isKnown ? Texts.GetString("continue.known")
            : DataManager.I.GetElementGoalData(goalID) is { } goal ? Texts.GetString(goal.descriptionID) : "";
    }
}
