namespace Fernwick;

public static class AutoUI
{
    const string AutoUIPath = "Auto/UI/Default";

    /// <summary>Starts a preset in place of the one that runs. Returns false if the same preset runs already, and in builds for players.</summary>
    public static bool ExecuteAutoUI(AutoUIData autoUIData, float timeScale, float updateTerm)
    {
        if (GameBuild.IsRelease()) return false;
        var (world, running) = (World.Current, World.Current.Root.Find<ManualAuto_UIComponent>(true));
        if (running?.Node.Name == autoUIData.ID)
        {
            Log.Error("AutoPlay", "ManualAuto_UIComponent already exist");
            return false;
        }
        running?.Node.Destroy();
        var driver = Template.Get(AutoUIPath).Instantiate(world, UIManager.I.DevelopCanvas.Node).Require<ManualAuto_UIComponent>();
        driver.Node.Name = autoUIData.ID;
        driver.Run(autoUIData, timeScale, updateTerm);
        if (autoUIData.setGold < 0) return true;
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = $"SetGold {autoUIData.setGold}" }, null,
            error =>
        {
            Log.Error("AutoPlay", $"The coins of {autoUIData.ID} can't be set: {error}");
            StopAutoUI();
        });
        return true;
    }

    public static bool StopAutoUI()
    {
        if (World.Current.Root.Find<ManualAuto_UIComponent>(true) is not { } running)
        {
            Log.Error("AutoPlay", "Not found ManualAuto_UIComponent");
            return false;
        }
        running.Node.Destroy();
        return true;
    }
}
