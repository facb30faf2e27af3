namespace Fernwick;

/// The player's other computers change the same record. What arrives is compared: the record that is further holds.
public sealed partial class CloudLink
{
    IDisposable? _listenerRegistration;

    /// The newest state that waits to be looked at, or that the record was deleted.
    (bool Exists, PlayerRecord? Record)? _arrived;

    /// Where the pointer was when the game last began anew by itself.
    Vector2? _pointerAtRefresh;

    /// Set once this run of the game has seen what the cloud holds. Nothing is written before.
    public bool IsFirstSyncCompleted { get; private set; }

    /// Also when the game comes back from a pause: the first answer tells what happened meanwhile.
    void ListenCloudData()
    {
        StopListeningCloudData();
        if (!CanDataSync || LocalRecord?.documentID is not { Length: > 0 } documentID) return;
        var world = World.Current;
        IDisposable? own = null;
        own = _listenerRegistration = cloud.Listen(documentID, fields => world.Post(() =>
        {
            if (own == _listenerRegistration) OnArrivedNewDataFromListen(fields);
        }));
    }

    void StopListeningCloudData()
    {
        _listenerRegistration?.Dispose();
        (_listenerRegistration, _arrived, IsFirstSyncCompleted) = (null, null, false);
    }

    void OnArrivedNewDataFromListen(Fields? fields)
    {
        if (fields is null)
        {
            _arrived = (false, null);
            return;
        }
        PlayerRecord arrived;
        try
        {
            arrived = PlayerRecord.Tidy(CloudForm.MakeFromDictionaryByAttribute<PlayerRecord>(fields)!);
        }
        catch (Exception e)
        {
            Log.Error("Cloud", "The record in the cloud can't be read.", e);
            return;
        }
        // This computer's own write comes back, too.
        if (IsFirstSyncCompleted && arrived.lastServerUploadTicks <= LocalRecord?.lastServerUploadTicks) return;
        // Newer states take the place of those that wait, but for what the support has sent.
        if (_arrived?.Record?.csRewardData is { } gift && gift.HasReward() && gift.UID > arrived.csRewardData.UID) arrived.csRewardData = gift;
        _arrived = (true, arrived);
    }

    /// A level is played to its end first, and a game that nobody sits at begins anew only once.
    bool MustBeWaiting =>
        IsUploadingToCloud || ProtocolManager.I.IsRunning
            || PageManager.I?.GetCurrPageData()?.PageID is PageID.InGame or PageID.LoadingOutGame or PageID.LoadingRefresh
        || _pointerAtRefresh == World.Current.Input.PointerPosition;

    IEnumerator<Wait> ProcessCheckArrivedDataList()
    {
        while (true)
        {
            if (_arrived is { } arrived && !MustBeWaiting)
            {
                _arrived = null;
                if (arrived.Record is { } record) ProcessArrivedData(record);
                else ShowLogoutRefreshLoading();
            }
            yield return Wait.NextFrame;
        }
    }

    void ProcessArrivedData(PlayerRecord arrived) =>
        ProtocolManager.I.Ask<Protocol_PreCheckArrivedData.ResponseParam>(ProtocolID.PreCheckArrivedData,
            new Protocol_PreCheckArrivedData.RequestParam { arrivedData = arrived }, response =>
        {
            Log.Info("Cloud", $"[DataSync]DataRefreshResult:{response.dataRefreshResult}");
            if (DevSettings.I is { ShowSyncToast: true }) ToastManager.I.Show($"(ArrivedData) {response.dataRefreshResult}");
            IsFirstSyncCompleted = true;
            if (response.dataRefreshResult == DataRefreshResult.OverwriteToServer) Owe(CloudForm.MakeToDictionaryByAttribute(LocalRecord)!);
            else if (response.dataRefreshResult == DataRefreshResult.BeOverwrittenByServer) TakeOver(arrived);
        });

    void TakeOver(PlayerRecord arrived)
    {
        _owed = null;
        ProtocolManager.I.Request(ProtocolID.ProcessArrivedData,
            new Protocol_ProcessArrivedData.RequestParam { arrivedData = arrived }, _ => ShowRefreshLoading());
    }

    /// The game begins anew with another record. The title has yet to read it, and needs no such page.
    public static void ShowRefreshLoading()
    {
        if (Global.Player is null) return;
        I._pointerAtRefresh = World.Current.Input.PointerPosition;
        PopupManager.I.ClearPopups();
        PageManager.I.Replace(PageID.LoadingRefresh, true);
    }

    /// The title waits a moment, so that it begins with what the player's other computers have done.
    public IEnumerator<Wait> WaitForFirstSync()
    {
        const double Patience = 3;
        var end = World.Current.Clock.RealNow + Patience;
        while (_listenerRegistration is not null && !IsFirstSyncCompleted && World.Current.Clock.RealNow < end) yield return Wait.NextFrame;
    }
}
