namespace Fernwick;

/// How far the player is with a content that won levels bring forward: bingo, a race. A line in `UI/Common/LevelIcons` shows it around every level.
public abstract class ALevelProgress : Component
{
    /// Without a goal, the text says what the value means. What is gathered flies there when a level has brought some of it. The rank is the
    /// player's place among others, 0 where there are none.
    public readonly record struct State(int Value, int Goal, Picture Gathered, uint MissionUID = 0, string Text = "", int Rank = 0)
    {
        public MissionData? Mission { get; init; }

        /// The host says this in place of what he says of it else.
        public string Words { get; init; } = "";

        /// How soon the host speaks of it.
        public Urgency Urgency { get; init; } = Urgency.Rest;

        /// The player has done all for it, and it goes on without them: only who leaves hears when it ends.
        public bool IsForGoodbye { get; init; }

        /// It lies there already, and only has to be taken.
        public bool IsWaiting { get; init; }

        /// What waits may look the same each time: the day of the player's calendar when the last one was taken.
        public int SinceDay { get; init; }

        /// The ID of the text that tells what has happened while the player was away.
        public string News { get; init; } = "";

        /// The face of whom the player can pass with the next levels.
        public Picture? Rival { get; init; }

        /// Who wants it: the ID of what their letters name.
        public string AskedBy { get; init; } = "";

        /// What a mission wants, in words.
        public string Task => Mission?.GetDescription() ?? "";

        public static State? Of(PlayerRecord.MissionData? mission) =>
            mission?.GetRow() is { } row
                ? new(mission.progress, row.missionGoalCount, row.GetIcon(), mission.UID) { Mission = row } : null;

        public bool IsDone => Goal > 0 && Value >= Goal;

        /// What is missing to the next place among others.
        public int ToNextPlace { get; init; }

        /// What one more win finishes is nearest, a contest before all. What has no end to reach, nor a place, is farther than all else.
        public (float Way, int Missing) Distance => Value > 0 && Goal - Value == 1 ? (-1, Rank > 0 ? 0 : 1)
            : Goal > 0 ? GoalAhead.GetDistance(Value, Goal)
            : ToNextPlace > 0 ? GoalAhead.GetDistance(Value, Value + ToNextPlace) : (1, 0);
    }

    /// What the host says of it, with how much is missing. None for what has no end to reach.
    public string Ahead { get; set; } = "";

    /// The result of the level that brings it to its end says so.
    public string Done { get; set; } = "";
    public virtual string DoneOf(PlayerView after) => Done;

    /// What whoever wanted it says then; nothing for what speaks for itself.
    public virtual string GetThanks(PlayerView player) => "";

    /// What stands for it.
    public virtual Picture Icon => Node.Child("icon")!.Require<Image>().Picture!;

    /// What the end of it brings, for what says so at a touch.
    public virtual GameRewardData? GetPrize(PlayerView player) => null;

    /// What the prize is, and where it waits.
    public virtual string DescribePrize(PlayerView player) => "";

    /// Whether levels of this kind count for it.
    public virtual bool IsFor(int levelCategoryID) => true;

    /// None when levels bring it no further.
    public abstract State? Of(PlayerView player);

    /// What is new to the player introduces itself before it stands on the card of a level, or on its result.
    public virtual bool IsIntroduced(PlayerView player) => true;

    /// The player has met another one before.
    protected static bool IsKnown(ContentsOpenType contents) => Global.Notes!.toldContents.Contains(contents);

    /// What a level of this kind can bring forward, as far as the player knows.
    public State? Of(PlayerView player, int levelCategoryID) => IsFor(levelCategoryID) && IsIntroduced(player) ? Of(player) : null;

    /// Whether a hard level or a streak brings it further than others do. All missions count more then.
    public virtual bool IsMultiplied(State state) => state.MissionUID != 0;

    /// Whether the player can still reach the end of it.
    public virtual bool IsAhead(PlayerView player) => true;

    /// It has only just begun: the player shall see that levels count for it.
    public virtual bool IsNew(PlayerView player) => false;

    /// What the host reminds of. In a contest that is the next place, and the rank is that of it.
    public virtual State? AheadOf(PlayerView player) => IsAhead(player) ? Of(player) : null;

    /// What has happened to it meanwhile, for who comes back some hours later on the same day.
    public virtual State? MeanwhileOf(PlayerView player) => AheadOf(player) is { Urgency: Urgency.Result } or { News: not "" } ? AheadOf(player) : null;

    /// How a contest has ended for the player, if that brings something.
    protected static State? ResultOf(string contestID, int rank, Picture? prize) => prize is null ? null : new(0, 0, prize, Rank: rank)
    {
        Urgency = Urgency.Result,
        Words = $"<b>{StringDataManager.I.GetString(contestID)}</b>\n{StringDataManager.I.GetString(rank == 1 ? "ahead.won" : "ahead.placed", rank)}",
    };

    /// Leads to it, for who touches what the host says of it: the sign of the fair that bears its name.
    public virtual void Open() => World.Current.Root.FindAll<AUILobbyIcon>(false).FirstOrDefault(sign => sign.Node.Name == Node.Name)?.OnBtn();

    /// When it is over, in UTC; 0 for what waits as long as the player likes.
    public virtual long GetEndTicks(PlayerView player) => 0;

    /// Where it stands when a level has been won. A mission that has made room for the next one is done, and a contest whose time ran out meanwhile
    /// says so.
    public State After(PlayerView player, State before) =>
        Of(player) is { } state && state.MissionUID == before.MissionUID ? state
            : before.Goal > 0 ? before with { Value = before.Goal } : before with { Text = StringDataManager.I.GetString("common.time_finished") };

    /// Whether who gives a level up is asked a second time for the sake of it.
    public virtual bool IsAskedFor => true;

    /// Only what was gathered in the level and goes with it: a win alone brings nothing of that.
    public int LossOf(LostLevel level) => Of(level.Player, level.CategoryID) is { IsDone: false } state
        ? After(level.AfterWin, state).Value - After(level.AfterBareWin, state).Value : 0;

    /// Where it would stand if a win here brought it to its end.
    public virtual State? FindEnd(LostLevel level) =>
        Of(level.Player, level.CategoryID) is { IsDone: false } state && After(level.AfterWin, state) is { IsDone: true } end ? end : null;
}

/// In the order in which the host speaks of what is ahead.
public enum Urgency
{
    /// A contest is over, and its prize waits.
    Result,

    /// Today is the last chance, and there is time for it.
    EndsToday,

    /// The fair can have it next, and the coins have come to suffice.
    Affordable,

    /// The player has left it half done.
    Begun,

    /// It has happened while the player was away.
    News,

    Rest,

    /// It costs coins that the player has not saved for it.
    Offer,
}

/// What a level that is given up would have made of the player: by a win alone, and with all that was done in it.
public sealed record LostLevel(int CategoryID, PlayerView Player, PlayerView AfterBareWin, PlayerView AfterWin);
