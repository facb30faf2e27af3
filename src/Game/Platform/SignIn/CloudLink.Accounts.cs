namespace Fernwick;

/// Which game is played here, and for which account.
public sealed partial class CloudLink
{
    /// Leads to the account that is signed in here, and to no other; empty for none.
    string _pass = "";

    /// As without a network, until the player signs in to the same account again.
    bool _isPassRefused;

    object? _signingIn;
    Action<bool>? _onSignedOut;

    /// Whether one of its questions got no answer.
    bool _isSignOutLost;

    /// Of another server: they wait until the game is back at theirs.
    readonly HashSet<string> _strangeDebts = [];

    /// Only what belongs to an account is kept by the server.
    public bool IsSignedIn => _pass != "";
    public bool IsPassRefused => _isPassRefused;
    public bool HasDebts => FindDebt() is not null;

    /// The shop hands over what the player has paid for.
    public Action HandOver { get; set; } = static () => { };

    void SetPass(string pass) => (_pass, cloud.AccountPass, _isPassRefused, Seen) = (pass, pass, false, ("", null));

    // ---- in

    /// A game of this account that is still here goes on. If the account has nothing yet, a game that is nobody's becomes its own. Else the
    /// account's opens, and the game here stays for later.
    void Enter(SignedIn answer, string provider)
    {
        var (account, life, present) = (answer.Account, answer.State.Life, Player);
        LocalSaveManager.I.Together(() =>
        {
            // A server that has lost its memory begins with the first life again.
            var next = NotesKeeper.I.GetUserIDListInfo()!.IDList.Find(id =>
                RecordKeeper.I.NotesOn(id) is var notes && notes.account == account && notes.life >= life);
            next ??= answer.State.Record is null && Own.account == "" ? present : AddPlayer(Read(answer.State.Record));
            RecordKeeper.I.ChangeNotes(next, notes => (notes.account, notes.life) = (account, life));
            if (Read(answer.State.Record)?.userUID is { } own) ChangeRecord(next, record => record.userUID = own);
            PlatformData.Change(data =>
            {
                (data.accountPass, data.signedInWith) = (Cipher.Encrypt(answer.Pass), [.. SignedInWith.Union([provider])]);
                if (next == present) return;
                // Whoever was signed in before accounts had passes finds that game among the others.
                if (data.userBeforeSignIn == "") data.userBeforeSignIn = present;
                else if (Here is { } older) RecordKeeper.I.LayAside(next, older);
            });
            GoOnAs(next);
        });
        SetPass(answer.Pass);
        HandOver();
        Look();
    }

    /// With the settings of this computer.
    static string AddPlayer(PlayerRecord? record = null)
    {
        var (notes, id) = (NotesKeeper.I.GetNotes()!, $"{Guid.NewGuid():N}");
        NotesKeeper.I.AddNotes(new()
        {
            ID = id, startLevelGroup = record?.levelGroupID ?? ConstDataManager.I.Data.releaseLevelGroupID, startLevel = record is null ? 0 : 1,
            isOnTutorial = true, isOnReleaseLevel = record?.useReleaseLevel ?? true, languageID = notes.languageID,
            isOnSfx = notes.isOnSfx, isOnBgm = notes.isOnBgm, isOnNotify = notes.isOnNotify,
            impatientInput = notes.impatientInput, useDifficulty = notes.useDifficulty, sessionCount = notes.sessionCount,
            countryCode = notes.countryCode, userDeviceIP = notes.userDeviceIP,
            installedTime = notes.installedTime, installedVersion = notes.installedVersion,
            currentVersion = notes.currentVersion, currentVersionUpdatedTicks = notes.currentVersionUpdatedTicks,
            toldContents = record is null ? [] : DataManager.I.GetContentsOpenAt(record.level),
        });
        if (record is not null)
        {
            (record.userID, record.isPlaying) = (id, false);
            RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(id), record);
        }
        return id;
    }

    static void GoOnAs(string player)
    {
        NotesKeeper.I.MarkAsSelected(player);
        NotesKeeper.I.LoadNotesOrAdd(player);
    }

    // ---- out

    /// Only when all that was played and paid for is in the account.
    public void SignOut(Action<bool> callback)
    {
        if (!IsSignedIn) return;
        (_onSignedOut, _isSignOutLost) = (callback, false);
        HandOver();
        Look();
    }

    void FinishSignOut()
    {
        if (Own.receipts.Count > 0)
        {
            EndSignOut(false);
            return;
        }
        Leave(isDeleted: false);
        EndSignOut(true);
    }

    void EndSignOut(bool isDone)
    {
        var callback = _onSignedOut;
        _onSignedOut = null;
        callback?.Invoke(isDone);
    }

    /// The account's game and all beside it leaves this computer at once. The server hears of it as soon as it can.
    public void DeleteAccount()
    {
        PlatformData.Change(data => data.debts.Add(new() { isDeletion = true, life = Own.life, pass = data.accountPass }));
        Leave(isDeleted: true);
    }

    /// What the server keeps of somebody without an account.
    public void RequestDeleteUser(Action<bool> callback) => cloud.DeleteEverything().HandleTask("DeleteEverything", callback);

    /// Who played here before goes on. If nobody did, this game stays, as that of somebody else.
    void Leave(bool isDeleted)
    {
        var (player, before) = (Player, PlatformData.Load().userBeforeSignIn);
        LocalSaveManager.I.Together(() =>
        {
            PlatformData.Change(static data =>
            {
                data.debts.Add(new() { pass = data.accountPass });
                (data.accountPass, data.userBeforeSignIn, data.signedInWith) = ("", "", []);
            });
            if (before != "") GoOnAs(before);
            else if (isDeleted) GoOnAs(AddPlayer());
            else ChangeRecord(player, static record => record.BecomeAnother());
            if (!isDeleted) return;
            NotesKeeper.I.RemoveNotes(player);
            RecordKeeper.I.Forget(player);
        });
        SetPass("");
        HandOver();
        Look();
    }

    static void ChangeRecord(string player, Action<PlayerRecord> change)
    {
        var key = RecordKeeper.MakeKey(player);
        if (RecordKeeper.I.LoadRecord(key)?.Clone() is not { } record) return;
        change(record);
        RecordKeeper.I.SaveRecord(key, record);
    }

    /// The server says that this ID is somebody else's. False as long as it may only not know who asks.
    public bool TakeOtherID(string refused)
    {
        if (Here?.userUID != refused || ProtocolManager.I.IsRunning) return true;
        if (IsSignedIn && (!IsFirstSyncCompleted || _isPassRefused)) return false;
        ChangeRecord(Player, static record => record.BecomeAnother());
        if (IsSignedIn) RecordKeeper.I.ChangeNotes(Player, static notes => notes.isNew = true);
        Global.UpdatePlayer(Here!);
        return true;
    }

    AccountDebt? FindDebt() => PlatformData.Load().debts.Find(debt => !_strangeDebts.Contains(debt.pass));

    /// Debts are asked in their order, so the answer is to the first one.
    void HearOfDebt(AccountState state)
    {
        var debt = FindDebt()!;
        (_asked, _answer) = (null, null);
        if (state.IsUnknown) _strangeDebts.Add(debt.pass);
        else PlatformData.Change(data =>
            data.debts.Remove(data.debts.Find(other => (other.pass, other.isDeletion) == (debt.pass, debt.isDeletion))!));
        Look();
    }

    // ---- other games

    /// Those that were laid aside, and the one from before the sign-in if it is nobody's, or of an earlier life of this account.
    public List<PlayerRecord> OtherGames => [.. RecordKeeper.I.LoadAside(Player), .. FindBefore() is { } before ? [before] : (PlayerRecord[])[]];

    PlayerRecord? FindBefore()
    {
        var before = PlatformData.Load().userBeforeSignIn;
        return IsSignedIn && before != "" && RecordKeeper.I.NotesOn(before) is var notes && (notes.account == "" || notes.account == Own.account)
            ? RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(before)) : null;
    }

    /// It leaves its old place, and the present one is laid aside. The game must begin anew.
    public void TakeOtherGame(int index)
    {
        var (player, before, aside) = (Player, PlatformData.Load().userBeforeSignIn, RecordKeeper.I.LoadAside(Player));
        var (present, isBefore) = (Here!, index >= aside.Count);
        var other = isBefore ? FindBefore()! : aside[index];
        if (!isBefore) aside.RemoveAt(index);
        var next = Meeting.Take(other, present);
        next.userID = player;
        LocalSaveManager.I.Together(() =>
        {
            RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(player), next);
            RecordKeeper.I.SaveAside(player, [present, .. aside]);
            RecordKeeper.I.ChangeNotes(player, notes =>
            {
                notes.isNew = true;
                if (isBefore) notes.receipts.AddRange(RecordKeeper.I.NotesOn(before).receipts);
            });
            if (!isBefore) return;
            PlatformData.Change(static data => data.userBeforeSignIn = "");
            NotesKeeper.I.RemoveNotes(before);
            RecordKeeper.I.Forget(before);
        });
        HandOver();
    }
}
