namespace Fernwick;

/// <summary>The player's progress with a content, such as bingo or a race. Levels show it on their cards and results, and the host reminds of it.
/// Each subclass has a line in `UI/Common/LevelIcons`.</summary>
public abstract class ALevelProgress : Component
{
    /// <summary>`Goal`: 0 if there is none; then `Text` says what the value means. `Gathered`: picture of what flies to the icon after a level.
    /// `Rank`: the player's place in a contest, else 0.</summary>
    public readonly record struct State(int Value, int Goal, Picture Gathered, uint MissionUID = 0, string Text = "", int Rank = 0)
    {
        public MissionData? Mission { get; init; }

        /// <summary>The host's words; empty for the text of `GoalTextID`.</summary>
        public string Words { get; init; } = "";

        /// <summary>Order in which the host names this goal among others.</summary>
        public Urgency Urgency { get; init; } = Urgency.Rest;

        /// <summary>True if the player can do nothing more for the goal, and only waits for its end.
        /// The host names it only when the player leaves the game.</summary>
        public bool IsOnlyForGoodbye { get; init; }

        /// <summary>True if the goal needs no level: the player only has to collect or to buy something.</summary>
        public bool IsWaiting { get; init; }

        /// <summary>Day in the player's calendar that distinguishes a new present or letter from an earlier one that looks the same.</summary>
        public int SinceDay { get; init; }

        /// <summary>ID of the text about what has happened while the player was away; empty if this is no news.</summary>
        public string News { get; init; } = "";

        /// <summary>Portrait of the rival that the player can pass with the next levels.</summary>
        public Picture? Rival { get; init; }

        /// <summary>ID of the visitor who asks for the mission, as in letters.</summary>
        public string AskedBy { get; init; } = "";

        /// <summary>Description of the mission; empty for other progress.</summary>
        public string Task => Mission?.GetDescription() ?? "";

        public static State? Of(PlayerRecord.MissionData? mission) =>
            mission?.GetRow() is { } row
                ? new(mission.progress, row.missionGoalCount, row.GetIcon(), mission.UID) { Mission = row } : null;

        public bool IsDone => Goal > 0 && Value >= Goal;

        /// <summary>Points that are missing to the next place in a contest.</summary>
        public int ToNextPlace { get; init; }

        /// <summary>Value for sorting: smaller for nearer goals. Goals that one more win reaches come first, those of contests before others.
        /// Progress without a goal and a next place comes last.</summary>
        public (float Way, int Missing) Distance => Value > 0 && Goal - Value == 1 ? (-1, Rank > 0 ? 0 : 1)
            : Goal > 0 ? GoalAhead.GetDistance(Value, Goal)
            : ToNextPlace > 0 ? GoalAhead.GetDistance(Value, Value + ToNextPlace) : (1, 0);
    }

    /// <summary>ID of the text with which the host reminds of the goal; empty if he never does.</summary>
    public string GoalTextID { get; set; } = "";

    /// <summary>ID of the text that is shown on the result of the level that reaches the goal.</summary>
    public string DoneTextID { get; set; } = "";
    public virtual string GetDoneTextID(PlayerView after) => DoneTextID;

    /// <summary>Returns the thanks of the visitor who has asked for the mission; empty if nobody has.</summary>
    public virtual string GetThanks(PlayerView player) => "";

    public virtual Picture Icon => Node.Child("icon")!.Require<Image>().Picture!;

    /// <summary>Returns the reward for the goal, if a touch on the icon shows it; else null.</summary>
    public virtual GameRewardData? GetPrize(PlayerView player) => null;

    /// <summary>Returns what the prize is, and where it waits; empty without a prize.</summary>
    public virtual string DescribePrize(PlayerView player) => "";

    /// <summary>True if levels of this category count for the content.</summary>
    public virtual bool IsFor(int levelCategoryID) => true;

    /// <summary>Returns the progress, or null if levels don't count for the content now.</summary>
    public abstract State? Of(PlayerView player);

    /// <summary>False until the fair has introduced the content to the player: cards and results of levels leave it out before.</summary>
    public virtual bool IsIntroduced(PlayerView player) => true;

    /// <summary>True if the player has met a content of this kind before.</summary>
    protected static bool IsKnown(ContentsOpenType contents) => Global.Notes!.toldContents.Contains(contents);

    /// <summary>Returns null if levels of this category don't count for the content, or the player doesn't know the content yet.</summary>
    public State? Of(PlayerView player, int levelCategoryID) => IsFor(levelCategoryID) && IsIntroduced(player) ? Of(player) : null;

    /// <summary>True if hard levels and winning streaks count more for the goal, as for all missions.</summary>
    public virtual bool IsMultiplied(State state) => state.MissionUID != 0;

    /// <summary>True if the player can still reach the goal.</summary>
    public virtual bool IsAhead(PlayerView player) => true;

    /// <summary>True if the content has only just begun. Levels then show its icon first, so that players notice that levels count for it.</summary>
    public virtual bool IsNew(PlayerView player) => false;

    /// <summary>Returns the goal that the host reminds of, or null. In a contest that is the next place, and `Rank` is its number.</summary>
    public virtual State? FindGoal(PlayerView player) => IsAhead(player) ? Of(player) : null;

    /// <summary>Returns what has happened while the player was away for some hours of the same day, or null.</summary>
    public virtual State? FindNewsSinceVisit(PlayerView player) =>
        FindGoal(player) is { Urgency: Urgency.Result } or { News: not "" } ? FindGoal(player) : null;

    /// <summary>Returns what the host says about the end of a contest; null if the player gets no prize.</summary>
    protected static State? ResultOf(string contestID, int rank, Picture? prize) => prize is null ? null : new(0, 0, prize, Rank: rank)
    {
        Urgency = Urgency.Result,
        Words = $"<b>{StringDataManager.I.GetString(contestID)}</b>\n{StringDataManager.I.GetString(rank == 1 ? "ahead.won" : "ahead.placed", rank)}",
    };

    /// <summary>Called for a touch on the host's words. Opens the content by its icon at the fair.</summary>
    public virtual void Open() => World.Current.Root.FindAll<AUILobbyIcon>(false).FirstOrDefault(icon => icon.Node.Name == Node.Name)?.OnBtn();

    /// <summary>Returns the end of the content in UTC ticks; 0 if it has none.</summary>
    public virtual long GetEndTicks(PlayerView player) => 0;

    /// <summary>Returns the progress after a level. If the mission of `before` is gone, its goal counts as reached.
    /// If there was no goal, the text says that the time is over.</summary>
    public State After(PlayerView player, State before) =>
        Of(player) is { } state && state.MissionUID == before.MissionUID ? state
            : before.Goal > 0 ? before with { Value = before.Goal } : before with { Text = StringDataManager.I.GetString("common.time_finished") };

    /// <summary>True if the player has won a place in a contest with the level between these two states.</summary>
    public virtual bool IsPlaceWon(State before, State after) => after.Rank < before.Rank;

    /// <summary>True if the game asks once more before the player gives up a level that would have counted for the content.</summary>
    public virtual bool WarnsOfLoss => true;

    /// <summary>Returns what the player has gathered for the goal in this level, and loses by giving up.</summary>
    public int CountLoss(LostLevel level) => Of(level.Player, level.CategoryID) is { IsDone: false } state
        ? After(level.AfterWin, state).Value - After(level.AfterBareWin, state).Value : 0;

    /// <summary>Returns the progress after a win, if a win would reach the goal; else null.</summary>
    public virtual State? FindEnd(LostLevel level) =>
        Of(level.Player, level.CategoryID) is { IsDone: false } state && After(level.AfterWin, state) is { IsDone: true } end ? end : null;
}

/// <summary>Order in which the host names goals.</summary>
public enum Urgency
{
    /// <summary>A contest is over, and its prize waits.</summary>
    Result,

    /// <summary>Today is the last chance, and there is enough time.</summary>
    EndsToday,

    /// <summary>Something for the fair for which the player has the coins now.</summary>
    Affordable,

    /// <summary>The player has begun to work for the goal.</summary>
    Begun,

    /// <summary>Something has happened while the player was away.</summary>
    News,

    Rest,

    /// <summary>A large thing in the gallery. The player has the coins for at least one part of it. Named only if there is nothing else.</summary>
    Offer,
}

/// <summary>A level that the player gives up. `AfterWin`: the player as a win would have left them.
/// `AfterBareWin`: the same, but without what was gathered in the level.</summary>
public sealed record LostLevel(int CategoryID, PlayerView Player, PlayerView AfterBareWin, PlayerView AfterWin);
