namespace Fernwick;

/// Starts the merge board without the title and the fair: "-merge 1", where the number is the episode. The space key asks the next spawner.
public sealed class MergeSelfLauncher : Component
{
    internal const string Argument = "merge";

    int _nextSlot;

    public int EpisodeID { get; set; } = 1;

    /// The board is there.
    public bool IsReady { get; private set; }

    protected override void OnStart()
    {
        if (Common.GetCustomArgDic().TryGetValue(Argument, out var text) && int.TryParse(text, out var episodeID)) EpisodeID = episodeID;
        StartRoutine(Launch());
    }

    IEnumerator<Wait> Launch()
    {
        Template.Get("Scenes/Global").Instantiate(World);
        yield return Wait.For(Global.I!.ProcessLoadAllManagers());
        InGameSelfLauncher.SelectTestUser();
        Global.MergeManagerForFakeServer.CanForceSpawn = true;
        PageManager.I.Push(PageID.Empty, false);
        MainAssetCommon.CallProtocol_GetServerUserData(false, error =>
        {
            if (error != ProtocolErrorCode.Success) return;
            if (Global.ServerUserInfo!.MergeInfo!.currentEpisodeID != EpisodeID) BeginEpisode();
            MergeManager.I.CameraManager.SetCameraSizeWithoutTween(true);
            MergeManager.I.EnableMergeInputController(true);
            IsReady = true;
        });
    }

    /// With all spawners that the board itself doesn't bring. Only this user's record knows of it.
    void BeginEpisode()
    {
        var record = FakeServer.I.LoadServerUserData(NetworkCommon.MakeServerUserDataKey(Common.GUEST_USER_ID))!;
        NetworkLogic.RefreshEpisode(record, record.mergeData.currentEpisodeID, EpisodeID, true);
        NetworkLogic.FixMerge(record);
        Global.UpdateServerUserInfo(record);
    }

    protected override void OnUpdate()
    {
        if (!IsReady || Global.ServerUserInfo!.MergeInfo!.spawnerUserDataList.Count is not (> 0 and var count)) return;
        foreach (var press in World.Input.Keys)
            if (press.Key == Key.Space) Global.MergeSystemLocalLogic.SpawnElementByProtocol(_nextSlot++ % count, null);
    }
}
