namespace Fernwick;

/// The player's progress with a content, such as bingo or a race. Levels show it on their cards and results, and the host reminds of it. Each
/// subclass has a line in `UI/Common/LevelIcons`.
public abstract class ALevelProgress : Component
{
    /// `Goal`: 0 if there is none; then `Text` says what the value means. `Gathered`: picture of what flies to the icon after a level. `Rank`: the
    /// player's place in a contest, else 0.
    public readonly record struct State(int Value, int Goal, Picture Gathered, uint MissionUID = 0, string Text = "", int Rank = 0)
    {
        public MissionData? Mission { get; init; }

        /// The host's words; empty for the text of `GoalTextID`.
        public string Words { get; init; } = "";

        /// Order in which the host names this goal among others.
        public Urgency Urgency { get; init; } = Urgency.Rest;

        /// True if the player can do nothing more for the goal, and only waits for its end. The host names it only when the player leaves the game.
        public bool IsOnlyForGoodbye { get; init; }

        /// True if the goal needs no level: the player only has to collect or to buy something.
        public bool IsWaiting { get; init; }

        /// Day in the player's calendar that distinguishes a new present or letter from an earlier one that looks the same.
        public int SinceDay { get; init; }

        /// ID of the text about what has happened while the player was away; empty if this is no news.
        public string News { get; init; } = "";

        /// Portrait of the rival that the player can pass with the next levels.
        public Picture? Rival { get; init; }

        /// ID of the visitor who asks for the mission, as in letters.
        public string AskedBy { get; init; } = "";

        /// Description of the mission; empty for other progress.
        public string Task => Mission?.GetDescription() ?? "";

        public static State? Of(PlayerRecord.MissionData? mission) =>
            mission?.GetRow() is { } row
                ? new(mission.progress, row.missionGoalCount, row.GetIcon(), mission.UID) { Mission = row } : null;

        public bool IsDone => Goal > 0 && Value >= Goal;

        /// Points that are missing to the next place in a contest.
        public int ToNextPlace { get; init; }

        /// Value for sorting: smaller for nearer goals. Goals that one more win reaches come first, those of contests before others. Progress without
        /// a goal and a next place comes last.
        public (float Way, int Missing) Distance => Value > 0 && Goal - Value == 1 ? (-1, Rank > 0 ? 0 : 1)
            : Goal > 0 ? GoalAhead.GetDistance(Value, Goal)
            : ToNextPlace > 0 ? GoalAhead.GetDistance(Value, Value + ToNextPlace) : (1, 0);
    }

    /// ID of the text with which the host reminds of the goal; empty if he never does.
    public string GoalTextID { get; set; } = "";

    /// ID of the text that is shown on the result of the level that reaches the goal.
    public string DoneTextID { get; set; } = "";
    public virtual string GetDoneTextID(PlayerView after) => DoneTextID;

    /// Returns the thanks of the visitor who has asked for the mission; empty if nobody has.
    public virtual string GetThanks(PlayerView player) => "";

    public virtual Picture Icon => Node.Child("icon")!.Require<Image>().Picture!;

    /// Returns the reward for the goal, if a touch on the icon shows it; else null.
    public virtual GameRewardData? GetPrize(PlayerView player) => null;

    /// Returns what the prize is, and where it waits; empty without a prize.
    public virtual string DescribePrize(PlayerView player) => "";

    /// True if levels of this category count for the content.
    public virtual bool IsFor(int levelCategoryID) => true;

    /// Returns the progress, or null if levels don't count for the content now.
    public abstract State? Of(PlayerView player);

    /// False until the fair has introduced the content to the player: cards and results of levels leave it out before.
    public virtual bool IsIntroduced(PlayerView player) => true;

    /// True if the player has met a content of this kind before.
    protected static bool IsKnown(ContentsOpenType contents) => Global.Notes!.toldContents.Contains(contents);

    /// Returns null if levels of this category don't count for the content, or the player doesn't know the content yet.
    public State? Of(PlayerView player, int levelCategoryID) => IsFor(levelCategoryID) && IsIntroduced(player) ? Of(player) : null;

    /// True if hard levels and winning streaks count more for the goal, as for all missions.
    public virtual bool IsMultiplied(State state) => state.MissionUID != 0;

    /// True if the player can still reach the goal.
    public virtual bool IsAhead(PlayerView player) => true;

    /// True if the content has only just begun. Levels then show its icon first, so that players notice that levels count for it.
    public virtual bool IsNew(PlayerView player) => false;

    /// Returns the goal that the host reminds of, or null. In a contest that is the next place, and `Rank` is its number.
    public virtual State? FindGoal(PlayerView player) => IsAhead(player) ? Of(player) : null;

    /// Returns what has happened while the player was away for some hours of the same day, or null.
    public virtual State? FindNewsSinceVisit(PlayerView player) =>
        FindGoal(player) is { Urgency: Urgency.Result } or { News: not "" } ? FindGoal(player) : null;

    /// Returns what the host says about the end of a contest; null if the player gets no prize.
    protected static State? ResultOf(string contestID, int rank, Picture? prize) => prize is null ? null : new(0, 0, prize, Rank: rank)
    {
        Urgency = Urgency.Result,
        Words = $"<b>{StringDataManager.I.GetString(contestID)}</b>\n{StringDataManager.I.GetString(rank == 1 ? "ahead.won" : "ahead.placed", rank)}",
    };

    /// Called for a touch on the host's words. Opens the content by its icon at the fair.
    public virtual void Open() => World.Current.Root.FindAll<AUILobbyIcon>(false).FirstOrDefault(icon => icon.Node.Name == Node.Name)?.OnBtn();

    /// Returns the end of the content in UTC ticks; 0 if it has none.
    public virtual long GetEndTicks(PlayerView player) => 0;

    /// Returns the progress after a level. If the mission of `before` is gone, its goal counts as reached. If there was no goal, the text says that
    /// the time is over.
    public State After(PlayerView player, State before) =>
        Of(player) is { } state && state.MissionUID == before.MissionUID ? state
            : before.Goal > 0 ? before with { Value = before.Goal } : before with { Text = StringDataManager.I.GetString("common.time_finished") };

    /// True if the player has won a place in a contest with the level between these two states.
    public virtual bool IsPlaceWon(State before, State after) => after.Rank < before.Rank;

    /// True if the game asks once more before the player gives up a level that would have counted for the content.
    public virtual bool WarnsOfLoss => true;

    /// Returns what the player has gathered for the goal in this level, and loses by giving up.
    public int CountLoss(LostLevel level) => Of(level.Player, level.CategoryID) is { IsDone: false } state
        ? After(level.AfterWin, state).Value - After(level.AfterBareWin, state).Value : 0;

    /// Returns the progress after a win, if a win would reach the goal; else null.
    public virtual State? FindEnd(LostLevel level) =>
        Of(level.Player, level.CategoryID) is { IsDone: false } state && After(level.AfterWin, state) is { IsDone: true } end ? end : null;
}

/// Order in which the host names goals.
public enum Urgency
{
    /// A contest is over, and its prize waits.
    Result,

    /// Today is the last chance, and there is enough time.
    EndsToday,

    /// Something for the fair for which the player has the coins now.
    Affordable,

    /// The player has begun to work for the goal.
    Begun,

    /// Something has happened while the player was away.
    News,

    Rest,

    /// A large thing in the gallery. The player has the coins for at least one part of it. Named only if there is nothing else.
    Offer,
}

/// A level that the player gives up. `AfterWin`: the player as a win would have left them. `AfterBareWin`: the same, but without what was gathered
/// in the level.
public sealed record LostLevel(int CategoryID, PlayerView Player, PlayerView AfterBareWin, PlayerView AfterWin);
