using System.Text.Json;

namespace Fernwick;

/// A level that the player has left by closing the game. It goes on as it was, at the next start.
public sealed class WaitingLevel
{
    public InGameStartInfo startInfo = new();
    public SS_Missions missions = new();
    public LevelContinues continues = new();

    /// The form that names the kind of each element.
    public string board = "";

    public InGameSnapshot Board { get; private set; } = new();

    /// One that nobody has played yet is taken back instead: the next visit begins in the fair.
    public static void Save(InGameManager level)
    {
        if (level.IsUntouched) level.TakeBack();
        else NotesKeeper.I.SetObject(LocalSaveManager.Key.WAITINGLEVEL, new WaitingLevel
        {
            startInfo = level.StartInfo, missions = level.MissionManager.GetSnapshot(), continues = level.GoalManager.Continues,
            board = Json.ObjectToJsonWithTypeHintName(level.Logic.GetSnapshot()),
        });
    }

    /// None, too, for one that this version of the game can't read.
    public static WaitingLevel? Load()
    {
        if (NotesKeeper.I.GetObject<WaitingLevel>(LocalSaveManager.Key.WAITINGLEVEL) is not { } level) return null;
        try
        {
            if (Json.JsonToObjectWithTypeHintName<InGameSnapshot>(level.board) is not { } board) return null;
            level.Board = board;
            return level;
        }
        catch (JsonException e)
        {
            Log.Error("Level", "The level that waits can't be read.", e);
            return null;
        }
    }

    public static void Forget() => NotesKeeper.I.DeleteKey(LocalSaveManager.Key.WAITINGLEVEL);
}
