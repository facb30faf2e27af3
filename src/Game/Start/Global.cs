using System.Globalization;

namespace Fernwick;

/// <summary>The root of the running game: it makes everything that lives as long as the game, in order, and stays when scenes change.</summary>
public sealed partial class Global : SingletonComponent<Global>
{
    protected override void OnCreate()
    {
        base.OnCreate();
        _ = new EventManager();
        var store = World.Find<KeyValueStore>() ?? new();
        _ = new NotesKeeper(new LocalSaveManager(store));
        Node.Add(new CustomLocalSaveManager(store.Folder));
        Node.Add(new LogScheduler(store.Folder));
        Node.Add<CrashReporter>();
        StringDataManager.Init(FindLanguage());
        Node.Add<MainThreadHelper>();
        Node.Add<UpdateManager>();
        Node.Add<UIAlertManager>();
        Node.Add<ShowIDManager>();
        Node.Add<RecordKeeper>();
        Node.Add<ProtocolManager>().OtherRunsTaken += CloseOldRuns;
        Node.Add<IAPManager>();
        Node.Add<ADManager>();
        Node.Add<StoreTrouble>();
        Node.Add<LocalNotificationManager>();
        World.GetOrMake<DeepLinkManager>();
        Node.Add<BehaviorTreeManager>();
        _ = new LobbyState();
        World.App.Paused += OnPaused;
        World.App.Focused += OnFocused;
        World.App.QuitRequested += OnQuitRequested;
    }

    /// <summary>Returns the language from the settings, or else the system's.</summary>
    LanguageID FindLanguage()
    {
        if (DevSettings.I is { LanguageID: not LanguageID.None and var forced }) return forced;
        var chosen = (LanguageID)LocalSaveManager.I.GetInt(LocalSaveManager.Key.Language);
        return chosen != LanguageID.None && Enum.IsDefined(chosen) ? chosen : Formats.SystemLanguageToLanguageID(World.App.Language);
    }

    protected override void OnStart() => World.Scenes.Keep(Node);

    protected override void OnDestroy()
    {
        World.App.Paused -= OnPaused;
        World.App.Focused -= OnFocused;
        World.App.QuitRequested -= OnQuitRequested;
        base.OnDestroy();
    }

    /// <summary>Error that keeps the game from starting; null if there is none.</summary>
    public Exception? LoadError { get; private set; }

    /// <summary>Reads the tables and levels on another thread while the title is shown, and adds the managers that need them.</summary>
    public IEnumerator<Wait> ProcessLoadAllManagers()
    {
        var isDone = false;
        ThreadPool.QueueUserWorkItem(_ =>
        {
            try
            {
                ConstDataManager.Preload();
                DataManager.Preload();
            }
            catch (Exception e)
            {
                LoadError = e is AggregateException several ? several.InnerExceptions[0] : e;
            }
            Volatile.Write(ref isDone, true);
        });
        while (!Volatile.Read(ref isDone)) yield return Wait.NextFrame;
        if (LoadError is not null)
        {
            Log.Error("Data", "The tables can't be read.", LoadError);
            yield break;
        }
        ConstDataManager.Init();
        DataManager.Init().OnCook += MergeStages.OnCook;
        DataManager.I.Cook(StringDataManager.I, ConstDataManager.I);
        new ABTestManager().Initialize();
        Node.Add<TutorialManager>().Init();
        MergePlay.OnNewEpisode = static () => ContestManager.UploadMultiPlayDoc();
        EventManager.I.Register<EventParam.PuzzleCompleted>(static _ => ContestManager.UploadMultiPlayDoc());
        Node.Add<ElementTestLevelManager>();
        LevelLoader.Initialize();
        while (!LevelLoader.IsLoaded) yield return Wait.NextFrame;
        if (!LevelLoader.HasLevels) LoadError = new InvalidDataException("The levels can't be opened.");
    }

    /// <summary>Selects the player of this computer: the last one, or a new one.</summary>
    public void LoadLocalData()
    {
        var users = NotesKeeper.I;
        var id = users.LoadUserIDListInfo().lastLoggedIn;
        if (id == "") id = $"{Guid.NewGuid():N}";
        users.AddNotes(new() { ID = id, startLevelGroup = ConstDataManager.I.Data.releaseLevelGroupID, startLevel = FindStartLevel(),
            isOnTutorial = true, isOnReleaseLevel = true, languageID = StringDataManager.I.LanguageID });
        users.MarkAsSelected(id);
        var notes = users.LoadNotesOrAdd(id);
        // A return to the title with the same player is no new session.
        if (World.Find<Session>()?.UserID != id) BeginSession(notes);
        if (!notes.GetInstalledTime(out _))
        {
            notes.SetInstalledTime(GameTimeManager.UtcNow);
            notes.installedVersion = GameBuild.ApplicationVersion;
        }
        if (notes.currentVersion != GameBuild.ApplicationVersion)
            (notes.currentVersion, notes.currentVersionUpdatedTicks) = (GameBuild.ApplicationVersion, GameTimeManager.UtcNow.Ticks);
        notes.countryCode = World.App.Country;
        users.SaveNotes();
        if (DevSettings.I is { } dev && dev.DateTimeOffset != notes.devDateTimeOffset)
        {
            dev.DateTimeOffset = notes.devDateTimeOffset;
            // Choose the season's theme again: the developers' clock may show another season.
            ThemeResManager.Dress();
        }
        AudioManager.Apply(notes);
        UIAlertManager.I.Load(notes.ID);
    }

    /// <summary>Returns the first level of new players in a build for testers; 0 if none is set.</summary>
    static int FindStartLevel()
    {
        var file = Content.FileOf("Misc/StartLevelInReleaseBuild.txt");
        return File.Exists(file)
            && int.TryParse(File.ReadAllText(file), NumberStyles.Integer, CultureInfo.InvariantCulture, out var level) ? level : 0;
    }

    sealed record Session(string UserID);

    /// <summary>Counts a new session. Drops the manager of the contests, because its open requests belong to the previous player.</summary>
    void BeginSession(PlayerNotes notes)
    {
        notes.sessionCount++;
        World.Set(new Session(notes.ID));
        World.Set<ContestManager>(null);
    }
}
