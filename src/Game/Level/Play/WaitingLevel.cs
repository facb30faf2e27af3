using System.Text.Json;

namespace Fernwick;

/// <summary>The level in play, as it was when the board was last at rest. However the game ends, the next start goes on from there.</summary>
public sealed class WaitingLevel
{
    /// <summary>True if the player has made no move yet.</summary>
    public bool isUntouched;

    public double secondsPlayed;

    /// <summary>Day of the player's calendar when the board was last at rest.</summary>
    public int day;

    /// <summary>Ticks for which the level was played. If the game is closed,
    /// the next start of the game subtracts this time from items with a time limit.</summary>
    public long levelTicks;

    public InGameStartInfo startInfo = new();
    public SS_Missions missions = new();
    public LevelContinues continues = new();

    /// <summary>The `InGameSnapshot` as JSON, with the kind of each element.</summary>
    public string board = "";

    public InGameSnapshot Board { get; private set; } = new();

    /// <summary>Number of times that this level was resumed since its board was last at rest. After `MostStarts` times, the level is given up,
    /// because a level that never comes to rest would lock the player out of the game.</summary>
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

    /// <summary>Gives back the boosters whose effect is not on the saved board. If the saved level has no move yet, or a board that this version of
    /// the game can't use, deletes the level and gives back its price, so that the player begins at the fair.</summary>
    public static void ReturnUnsavedBoosters()
    {
        if (Read() is not { } level) return;
        LevelNotes.TakeBackUsedBoosters();
        if (!level.isUntouched && level.ReadBoard()) return;
        Global.TemporaryInfoManager.hasLevelChanged = !level.isUntouched;
        InGameManager.TakeBack(level.startInfo);
        LevelNotes.ForgetWaitingLevel();
    }

    /// <summary>Returns null if no level is saved, or if this version of the game can't read it.</summary>
    public static WaitingLevel? Load() => Read() is { starts: < MostStarts } level && level.ReadBoard() ? level : null;

    /// <summary>Returns false if this version of the game can't use the saved board.</summary>
    internal bool ReadBoard()
    {
        try
        {
            if (Json.JsonToObjectWithTypeHintName<InGameSnapshot>(board) is not { } snapshot) return false;
            Board = snapshot;
            return IsSameLevel;
        }
        catch (JsonException e)
        {
            Log.Error("Level", "The level that waits can't be read.", e);
            return false;
        }
    }

    /// <summary>True if the saved board has all goals of the level file. Otherwise an update has replaced the level. The board may have more goals,
    /// because an update may also merge some.</summary>
    bool IsSameLevel => LevelStarts.GetBriefData(startInfo.fileLevelGroupID, startInfo.fileLevelID) is { goalDataList: var goals }
        && goals?.Exists(goal => Board.goal.goalInfoList.GetGoalInfo(goal.ID) is null) is not true;

    /// <summary>Saves the level for the next start.</summary>
    internal void Keep() => NotesKeeper.I.SetObject(LocalSaveManager.Key.WaitingLevel, this);

    /// <summary>Counts this start, and keeps the level: the game may end before the board comes to rest.</summary>
    internal void NoteStart()
    {
        starts++;
        Keep();
    }

    static WaitingLevel? Read() => NotesKeeper.I.GetObject<WaitingLevel>(LocalSaveManager.Key.WaitingLevel);
}
