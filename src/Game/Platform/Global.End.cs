namespace Fernwick;

/// The ways out of the game.
public partial class Global
{
    /// Saves first.
    public void Quit()
    {
        Save();
        World.App.Quit();
    }

    /// Begins again with the title. Saves first, too.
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
        // When the old scenes have ended.
        World.Post(World.App.TidyMemory);
    }

    static void Save()
    {
        if (Notes is { } notes) RecordKeeper.I.SaveNotSavedRecordByUserID(notes.ID);
        LocalSaveManager.I.Save();
    }
}
