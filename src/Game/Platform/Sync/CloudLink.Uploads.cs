namespace Fernwick;

/// Each change of the player's record goes into its cloud document, in one request for all of a few seconds.
public sealed partial class CloudLink
{
    const float SecondsBetweenUploads = 5;

    /// What the cloud is still owed. A game that ends before it is paid sends its record whole when it comes back.
    Fields? _owed;

    public bool IsUploadingToCloud { get; private set; }
    public bool IsOwing => _owed is not null || IsUploadingToCloud;

    /// Only what belongs to an account is kept in the cloud.
    public bool CanDataSync => !IsAlone && IsLoggedInByThirdParty;

    void OnChanged(ProtocolID protocolID, PlayerRecord before, PlayerRecord after)
    {
        if (!CanDataSync || string.IsNullOrEmpty(after.documentID)) return;
        var changes = after.GetDiffDictWith(before);
        if (changes.Keys.All(isNoted.Contains)) return;
        changes[PlayerRecord.GetCachedFieldValue(nameof(PlayerRecord.level))] = after.level;
        Owe(changes);
    }

    /// The record's own notes of when it was saved are no news.
    static readonly HashSet<string> isNoted =
    [
        PlayerRecord.SaveTickFieldValue, PlayerRecord.UploadTickFieldValue,
        PlayerRecord.GetCachedFieldValue(nameof(PlayerRecord.lastFutureTimeTick)),
    ];

    void Owe(Fields changes) => _owed = _owed is null ? changes : CloudForm.MergeDictionary(_owed, changes);

    /// No write before the first look at what is there, nor while an arrival waits: else two games would mix.
    IEnumerator<Wait> ProcessUploadToCloudRetryUntilSuccess()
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
        while (IsUploadingToCloud) yield return Wait.NextFrame;
        if (_owed is not { } owed || LocalRecord?.documentID is not { } documentID) yield break;
        (_owed, IsUploadingToCloud) = (null, true);
        cloud.Write(CloudNames.USER_COLLECTION_ID, documentID, owed, merge: true).HandleTask("Database.SetAsync", isDone =>
        {
            IsUploadingToCloud = false;
            if (!isDone) _owed = _owed is null ? owed : CloudForm.MergeDictionary(owed, _owed);
            else if (DevSettings.I is { ShowSyncToast: true }) ToastManager.I.Show("Uploaded to the cloud");
        });
        while (IsUploadingToCloud) yield return Wait.NextFrame;
    }

    static PlayerRecord? LocalRecord =>
        Global.Notes is { } notes ? RecordKeeper.I?.LoadRecord(RecordKeeper.MakeKey(notes.ID)) : null;
}
