namespace Fernwick;

/// Each change of the player's record goes into its cloud document, in one request for all of a few seconds.
public sealed partial class FirebaseManager
{
    const float SecondsBetweenUploads = 5;

    /// What the cloud is still owed. A game that ends before it is paid sends its record whole when it comes back.
    Fields? _owed;

    public bool IsUploadingToFireStore { get; private set; }
    public bool IsOwing => _owed is not null || IsUploadingToFireStore;

    /// Only what belongs to an account is kept in the cloud.
    public bool CanDataSync => !IsAlone && IsLoggedInByThirdParty;

    void OnChanged(ProtocolID protocolID, ServerUserData before, ServerUserData after)
    {
        if (!CanDataSync || string.IsNullOrEmpty(after.documentID)) return;
        var changes = after.GetDiffDictWith(before);
        if (changes.Keys.All(isNoted.Contains)) return;
        changes[ServerUserData.GetCachedFieldValue(nameof(ServerUserData.level))] = after.level;
        Owe(changes);
    }

    /// The record's own notes of when it was saved are no news.
    static readonly HashSet<string> isNoted =
    [
        ServerUserData.SaveTickFieldValue, ServerUserData.UploadTickFieldValue,
        ServerUserData.GetCachedFieldValue(nameof(ServerUserData.lastFureTimeTick)),
    ];

    void Owe(Fields changes) => _owed = _owed is null ? changes : FireStoreExtension.MergeDictionary(_owed, changes);

    /// No write before the first look at what is there, nor while an arrival waits: else two games would mix.
    IEnumerator<Wait> ProcessUploadToFireStoreRetryUntilSuccess()
    {
        while (true)
        {
            yield return Wait.RealSeconds(SecondsBetweenUploads);
            if (_owed is not null && IsFirstSyncCompleted && _arrived is null) yield return Wait.For(Pay());
        }
    }

    /// What fails stays owed.
    IEnumerator<Wait> Pay()
    {
        while (IsUploadingToFireStore) yield return Wait.NextFrame;
        if (_owed is not { } owed || LocalRecord?.documentID is not { } documentID) yield break;
        (_owed, IsUploadingToFireStore) = (null, true);
        cloud.Write(Common.FIRESTORE_USER_COLLECTION_ID, documentID, owed, merge: true).HandleTask("Database.SetAsync", isDone =>
        {
            IsUploadingToFireStore = false;
            if (!isDone) _owed = _owed is null ? owed : FireStoreExtension.MergeDictionary(owed, _owed);
            else if (DevSettings.I is { ShowSyncToast: true }) ToastManager.I.Show("Uploaded To FireStore");
        });
        while (IsUploadingToFireStore) yield return Wait.NextFrame;
    }

    static ServerUserData? LocalRecord =>
        Global.UserInfo is { } user ? FakeServer.I?.LoadServerUserData(NetworkCommon.MakeServerUserDataKey(user.ID)) : null;
}
