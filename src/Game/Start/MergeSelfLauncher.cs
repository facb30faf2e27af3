namespace Fernwick;

/// <summary>Starts the merge board with its spawners, but without the title and the fair: `-merge 1`, where the number is the episode.
/// The space key uses the spawners in turn.</summary>
public sealed class MergeSelfLauncher : Component
{
    internal const string Argument = "merge";

    int _nextSlot;

    public int EpisodeID { get; set; } = 1;

    /// <summary>True once the board can be played.</summary>
    public bool IsReady { get; private set; }

    protected override void OnStart()
    {
        if (StartArguments.Current.Find(Argument) is not { } episode) StartRoutine(Launch());
        else if (int.TryParse(episode, out var episodeID))
        {
            EpisodeID = episodeID;
            StartRoutine(Launch());
        }
        else World.App.Fail($"'{episode}' is no island. They are numbered from 1 on.");
    }

    IEnumerator<Wait> Launch()
    {
        Template.Get("Scenes/Global").Instantiate(World);
        yield return Wait.For(Global.I!.ProcessLoadAllManagers());
        if (DataManager.I.GetEpisodeData(EpisodeID) is null)
        {
            World.App.Fail($"There is no island {EpisodeID}.");
            yield break;
        }
        InGameSelfLauncher.SelectTestUser();
        Global.MergeHost.CanForceSpawn = true;
        PageManager.I.Push(PageID.Empty, false);
        PlayerCalls.CallProtocol_GetPlayerRecord(false, error =>
        {
            if (error != ProtocolErrorCode.Success) return;
            if (Global.Player!.MergeData!.currentEpisodeID != EpisodeID) BeginEpisode();
            MergeManager.I.CameraManager.SetCameraSizeWithoutTween(true);
            ShowSpawners();
            MergeManager.I.EnableMergeInputController(true);
            IsReady = true;
        });
    }

    static void ShowSpawners()
    {
        var page = PageManager.I.GetCurrPageData()!.Page!.Node;
        var bar = Template.Get("UI/Screens/Merge/SpawnerBar").Instantiate(page.World, page).Find<UIMergeSpawnerInfo>()!;
        bar.Init();
        bar.SetInfo();
        (Global.MergePlay.CheckSpawnerArea, Global.MergePlay.UpdateSpawnerInfo) = (bar.CheckSpawnerArea, bar.SetInfo);
    }

    /// <summary>Begins the episode with all its spawners. This changes only the guest's record.</summary>
    void BeginEpisode()
    {
        var record = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(NotesKeeper.GuestUserID))!;
        EpisodeRules.RefreshEpisode(record, record.FarthestEpisodeID, EpisodeID, true);
        MergeRepair.FixMerge(record);
        Global.UpdatePlayer(record);
    }

    protected override void OnUpdate()
    {
        if (!IsReady || Global.Player!.MergeData!.spawnerUserDataList.Count is not (> 0 and var count)) return;
        foreach (var press in World.Input.Keys)
            if (press.Key == Key.Space) Global.MergePlay.SpawnElementByProtocol(_nextSlot++ % count, null);
    }
}
