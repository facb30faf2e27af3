namespace Fernwick;

/// <summary>Quits or restarts the game.</summary>
public partial class Global
{
    /// <summary>Saves, and closes the game.</summary>
    public void Quit()
    {
        Save();
        World.App.Quit();
    }

    /// <summary>Saves, and begins again with the title.</summary>
    public void RestartApplication()
    {
        Log.Info("System", "RestartApplication");
        Save();
        World.Sounds.StopAll();
        World.Clock.Scale = 1;
        SetPlayer(null);
        World.Set<TemporaryInfoManager>(null);
        Node.Destroy();
        ThemeResManager.Dress();
        World.Scenes.LoadFirst();
        // Frees memory in the next frame, when the old scenes are gone.
        World.Post(World.App.TidyMemory);
    }

    static void Save()
    {
        if (Notes is { } notes) RecordKeeper.I.SaveNotSavedRecordByUserID(notes.ID);
        LocalSaveManager.I.Save();
    }
}
