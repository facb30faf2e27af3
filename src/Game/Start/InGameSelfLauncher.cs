namespace Fernwick;

/// <summary>Starts one level without the title, the fair and the price of a level: `-level 1/12`.</summary>
public class InGameSelfLauncher : SingletonComponent<InGameSelfLauncher>
{
    internal const string Argument = "level";

    public InGameStartInfo StartInfo { get; set; } = new() { isConsumed = false };

    /// <summary>True while the level is being opened.</summary>
    public bool IsInProcess { get; private set; }
    public event Action? OnEndLaunch;

    protected override void OnStart()
    {
        if (StartArguments.Current.Find(Argument) is not { } level) StartInGame();
        else if (level.Split('/') is [var group, var number] && int.TryParse(group, out var groupID) && int.TryParse(number, out var levelID))
        {
            (StartInfo.fileLevelGroupID, StartInfo.fileLevelID) = (groupID, levelID);
            StartInGame();
        }
        else World.App.Fail($"'{level}' is no level. They are called like 1/12.");
    }

    public void StartInGame() => StartRoutine(Launch());

    IEnumerator<Wait> Launch()
    {
        // If `Global` exists, the whole game runs already, and starts its levels itself.
        if (Global.I is not null)
        {
            Node.Destroy();
            yield break;
        }
        IsInProcess = true;
        Template.Get("Scenes/Global").Instantiate(World);
        yield return Wait.For(Global.I!.ProcessLoadAllManagers());
        SelectTestUser();

        StartInfo.IsForTest = true;
        Global.StartInGame_Main(StartInfo,
            _ => World.App.Fail($"There is no level {StartInfo.fileLevelGroupID}/{StartInfo.fileLevelID}."));
        while (!World.App.HasFailed && PageManager.I.GetCurrPageData() is not { PageID: PageID.InGame }) yield return Wait.NextFrame;
        IsInProcess = false;
        if (!World.App.HasFailed) OnEndLaunch?.Invoke();
    }

    /// <summary>Plays as a guest, so that the records of this computer's players stay as they are.</summary>
    internal static void SelectTestUser()
    {
        NotesKeeper.I.AddNotes(new() { ID = NotesKeeper.GuestUserID, startLevelGroup = 1, startLevel = 1, languageID = LanguageID.English });
        AudioManager.Apply(NotesKeeper.I.LoadNotesOrAdd(NotesKeeper.GuestUserID));
    }
}
