using System.Text.Json;

namespace Fernwick;

/// A level that the player has left by closing the game. It goes on as it was, at the next start.
public sealed class WaitingLevel
{
    public InGameStartInfo startInfo = new();
    public InGameSnapshot board = new();
    public SS_Missions missions = new();

    public static void Save(InGameManager level) =>
        NotesKeeper.I.SetString(LocalSaveManager.Key.WAITINGLEVEL, Json.ObjectToJsonWithTypeHintName(new WaitingLevel
        {
            startInfo = level.StartInfo, board = level.Logic.GetSnapshot(), missions = level.MissionManager.GetSnapshot(),
        }));

    /// None, too, for one that this version of the game can't read.
    public static WaitingLevel? Load()
    {
        if (NotesKeeper.I.GetString(LocalSaveManager.Key.WAITINGLEVEL) is not { Length: > 0 } text) return null;
        try
        {
            return Json.JsonToObjectWithTypeHintName<WaitingLevel>(text);
        }
        catch (JsonException e)
        {
            Log.Error("Level", "The level that waits can't be read.", e);
            return null;
        }
    }

    public static void Forget() => NotesKeeper.I.DeleteKey(LocalSaveManager.Key.WAITINGLEVEL);
}
