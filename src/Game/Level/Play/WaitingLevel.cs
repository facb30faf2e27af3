using System.Text.Json;

namespace Fernwick;

/// The level in play as it lay when the board last rested. However the game ends, it goes on from there at the next start.
public sealed class WaitingLevel
{
    /// Nobody has played it yet.
    public bool isUntouched;

    public double secondsPlayed;

    /// Of the player's calendar, when the board last rested.
    public int day;

    /// As free time counts it.
    public long levelTicks;

    public InGameStartInfo startInfo = new();
    public SS_Missions missions = new();
    public LevelContinues continues = new();

    /// The form that names the kind of each element.
    public string board = "";

    public InGameSnapshot Board { get; private set; } = new();

    /// Starts that have led into it since the board last rested: one that never comes to rest again keeps nobody from the game.
    public int starts;

    const int MostStarts = 5;

    public static void Save(InGameManager level)
    {
        if (!level.CanWait) return;
        var waiting = level.IsUntouched
            ? new() { isUntouched = true, startInfo = level.StartInfo }
            : new WaitingLevel
            {
                secondsPlayed = (GameTimeManager.UtcNow - level.Course.PlayStartDateTime).TotalSeconds, day = Calendar.Today,
                levelTicks = Global.Player?.Record.LevelTicksNow ?? 0,
                startInfo = level.StartInfo, missions = level.MissionManager.GetSnapshot(), continues = level.GoalManager.Continues,
                board = Json.ObjectToJsonWithTypeHintName(level.Logic.GetSnapshot()),
            };
        LocalSaveManager.I.Together(() =>
        {
            waiting.Keep();
            LevelNotes.KeepUsedBoosters();
        });
    }

    /// Boosters whose strike the board doesn't show are the player's again. A level that nobody has played yet has cost nothing: the visit begins in
    /// the fair.
    public static void TakeBackUnkept()
    {
        if (Read() is not { } level) return;
        LevelNotes.TakeBackUsedBoosters();
        if (!level.isUntouched) return;
        InGameManager.TakeBack(level.startInfo);
        LevelNotes.ForgetWaitingLevel();
    }

    /// None, too, for one that this version of the game can't read.
    public static WaitingLevel? Load() => Read() is { starts: < MostStarts } level && level.ReadBoard() ? level : null;

    internal bool ReadBoard()
    {
        try
        {
            if (Json.JsonToObjectWithTypeHintName<InGameSnapshot>(board) is not { } snapshot) return false;
            Board = snapshot;
            return true;
        }
        catch (JsonException e)
        {
            Log.Error("Level", "The level that waits can't be read.", e);
            return false;
        }
    }

    /// It waits as it is.
    internal void Keep() => NotesKeeper.I.SetObject(LocalSaveManager.Key.WAITINGLEVEL, this);

    /// Whoever ends the game before the board has come to rest finds it once more.
    internal void NoteStart()
    {
        starts++;
        Keep();
    }

    static WaitingLevel? Read() => NotesKeeper.I.GetObject<WaitingLevel>(LocalSaveManager.Key.WAITINGLEVEL);
}
