using System.Globalization;

namespace Fernwick;

/// The root of the running game: it makes everything that lives as long as the game, in order, and stays when scenes change.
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

    /// Returns the language from the settings, or else the system's.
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

    /// Error that keeps the game from starting; null if there is none.
    public Exception? LoadError { get; private set; }

    /// Reads the tables and levels on another thread while the title is shown, and adds the managers that need them.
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

    /// Selects the player of this computer: the last one, or a new one.
    public void LoadLocalData()
    {
        var users = NotesKeeper.I;
        var id = users.LoadUserIDListInfo().lastLoggedIn;
        if (id == "") id = $"{Guid.NewGuid():N}";
        users.AddNotes(new() { ID = id, startLevelGroup = ConstDataManager.I.Data.releaseLevelGroupID, startLevel = FindStartLevel(),
            isOnTutorial = true, isOnReleaseLevel = true, languageID = StringDataManager.I.LanguageID });
        users.MarkAsSelected(id);
        var notes = users.LoadNotesOrAdd(id);
        // Beginning again with the title is no new session.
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
            // By the developers' clock it may be another season.
            ThemeResManager.Dress();
        }
        AudioManager.Apply(notes);
        UIAlertManager.I.Load(notes.ID);
    }

    /// Returns the first level of new players in a build for testers; 0 if none is set.
    static int FindStartLevel()
    {
        var file = Content.FileOf("Misc/StartLevelInReleaseBuild.txt");
        return File.Exists(file)
            && int.TryParse(File.ReadAllText(file), NumberStyles.Integer, CultureInfo.InvariantCulture, out var level) ? level : 0;
    }

    sealed record Session(string UserID);

    /// Counts a new session. Drops the manager of the contests, because its open questions belong to the player before.
    void BeginSession(PlayerNotes notes)
    {
        notes.sessionCount++;
        World.Set(new Session(notes.ID));
        World.Set<ContestManager>(null);
    }

    // ---- in the background, and at the end

    long _lastPauseTicks;

    void OnPaused(bool paused)
    {
        RecordKeeper.I?.OnApplicationPause(paused);
        PageManager.I?.OnCustomApplicationPause(paused);
        if (!paused && _lastPauseTicks > 0) PlayerCalls.CallProtocol_RestoreTimeFromPausedState(_lastPauseTicks);
        _lastPauseTicks = paused ? GameTimeManager.UtcNow.Ticks : 0;
    }

    protected override void OnUpdate()
    {
        if (!GameTimeManager.HasLeapt || PageManager.I?.GetCurrPageData() is not { PageID: PageID.NewLobby or PageID.InGame }) return;
        if (Player is null || ProtocolManager.I.IsRunning) return;
        PlayerCalls.CallProtocol_RestoreTimeFromPausedState(GameTimeManager.UtcNow.Ticks);
        CloudLink.I?.AskTime();
    }

    static void CloseOldRuns()
    {
        foreach (var data in PageManager.I?.GetCurrPageData()?.GetPopupDataStack() ?? []) if (data.Popup is { ShowsRun: true } popup) popup.Pop();
    }

    void OnFocused(bool hasFocus) => PageManager.I?.OnCustomApplicationFocus(hasFocus);

    /// Real seconds for the last move if the system ends the game, and the speed at which it is played then. The system waits longer than that.
    const float SecondsOfOrder = 2, PaceOfOrder = 10;

    /// Real seconds for the last move if the player closes the window. A board that moves for longer goes on from where it was last at rest.
    const float MostSeconds = 20;

    /// Called when the window is closed or the system ends the game. A level in play is saved, and costs nothing.
    void OnQuitRequested()
    {
        if (World.Find<InGameManager>() is { CanWait: true } level) StartRoutine(QuitWhenAtRest(level));
        else Quit();
    }

    /// Plays the last move to its end, fast if the system ends the game. Then saves the level, if the move has not ended it, and quits.
    IEnumerator<Wait> QuitWhenAtRest(InGameManager level)
    {
        using var dimmer = TopDimmer.I.Hold("Global.QuitWhenAtRest");
        // The board is never at rest while a booster is aimed.
        level.Logic.Boosters.PutBack();
        World.Clock.Scale = World.App.MustLeave ? PaceOfOrder : Math.Max(World.Clock.Scale, 1);
        var end = World.Clock.RealNow + (World.App.MustLeave ? SecondsOfOrder : MostSeconds);
        while (level.CanWait && !level.IsStill && World.Clock.RealNow < end) yield return Wait.NextFrame;
        try
        {
            if (level.IsStill) WaitingLevel.Save(level);
        }
        finally
        {
            Quit();
        }
    }
}
