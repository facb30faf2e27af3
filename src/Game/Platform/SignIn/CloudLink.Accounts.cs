namespace Fernwick;

/// Decides which of the saved games on this computer is played, and for which account.
public sealed partial class CloudLink
{
    /// True if the server no longer accepts the pass. The game then plays as without a network, until the player signs in to the same account again.
    bool _isPassRefused;

    object? _signingIn;
    Action<bool>? _onSignedOut;

    /// True once the server has left a question of the current sign-out undone.
    bool _isSignOutLost;

    /// Passes of debts that belong to another server, and wait until the game connects to that one again. A debt is a sign-out or a deletion that the
    /// server has not confirmed yet.
    readonly HashSet<string> _debtsElsewhere = [];

    /// True if an account is signed in here: only then does the server keep the player's record.
    public bool IsSignedIn => cloud.AccountPass != "";
    public bool IsPassRefused => _isPassRefused;
    public bool HasDebts => FindDebt() is not null;

    /// Hands over what the player has paid for. Set by `Global.Connect`.
    public Action HandOver { get; set; } = static () => { };

    void SetPass(string pass) => (cloud.AccountPass, _isPassRefused, Seen) = (pass, false, ("", null));

    // ---- signing in

    /// Chooses the saved game to go on with after a sign-in. First choice: a game of this account that is still on this computer. Second: the present
    /// game, if it belongs to no account and the server has none. Otherwise the server's game, while the present one stays here for later.
    void Enter(SignedIn answer, string usedProvider)
    {
        // A sign-in here, before the player has said whether the server has moved, means no.
        if (Servers.FormerAddress != "") Servers.Answer(false);
        var (account, life, present) = (answer.Account, answer.State.Life, PlayerID);
        LocalSaveManager.I.Together(() =>
        {
            // Each deletion of an account raises its `life` by one. The number on this computer may be higher than the server's, because a server
            // that has lost its data counts from the start.
            var next = NotesKeeper.I.GetUserIDListInfo()!.IDList.Find(id =>
                RecordKeeper.I.NotesOn(id) is var notes && Servers.IsSame(account, notes.account) && notes.life >= life);
            next ??= answer.State.Record is null && OwnNotes.account == "" ? present : AddPlayer(Read(answer.State.Record));
            // A server that has lost its data looks like a stranger's one at the same address, which could empty the game.
            if (RecordKeeper.I.NotesOn(next).account is var former && former.Contains(':') && former != account && RecordOf(next) is { } known)
                RecordKeeper.I.LayAside(next, known);
            RecordKeeper.I.ChangeNotes(next, notes => (notes.account, notes.life) = (account, life));
            if (Read(answer.State.Record)?.userUID is { } userUID) ChangeRecord(next, record => record.userUID = userUID);
            PlatformData.Change(data =>
            {
                (data.accountPass, data.isRefusalTold) = (Cipher.Encrypt(answer.Pass), false);
                if (next == present) return;
                // If the player signed in with an old version of the game, `userBeforeSignIn` is set already: keep it, and lay the present game
                // aside.
                if (data.userBeforeSignIn == "") data.userBeforeSignIn = present;
                else if (OwnRecord is { } older) RecordKeeper.I.LayAside(next, older);
            });
            NoteProviders(answer.State.Providers ?? [usedProvider], usedProvider);
            GoOnAs(next);
        });
        SetPass(answer.Pass);
        HandOver();
        AskServer();
    }

    /// Adds a player with the settings of this computer, and returns their ID. Without a record, it is a new player.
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

    // ---- signing out

    /// Signs out once the account has the player's whole progress and all purchases. `callback` gets false if that is not possible now.
    public void SignOut(Action<bool> callback)
    {
        if (!IsSignedIn) return;
        _onSignedOut = callback;
        HandOver();
        AskServer();
    }

    void FinishSignOut()
    {
        if (OwnNotes.receipts.Count > 0) EndSignOut(false);
        else Leave(deletes: false);
    }

    void EndSignOut(bool isDone)
    {
        var callback = _onSignedOut;
        (_onSignedOut, _isSignOutLost) = (null, false);
        callback?.Invoke(isDone);
    }

    /// Removes the account's game and its notes from this computer at once. The server is told as soon as it can be reached.
    public void DeleteAccount()
    {
        PlatformData.Change(data => data.debts.Add(new() { isDeletion = true, life = OwnNotes.life, pass = data.accountPass }));
        Leave(deletes: true);
    }

    /// Deletes what the server keeps of a player without an account.
    public void RequestDeleteUser(Action<bool> callback) => cloud.DeleteEverything().HandleTask("DeleteEverything", callback);

    /// Leaves the account and goes on with the saved game from before the sign-in. If there is none, the present game goes on under a new ID and
    /// without an account, since somebody else may play it. It also goes on if the player can't sign in to the account again, and the one from before
    /// is laid aside. `deletes`: true if the account's game goes from this computer; without a game from before, a new one begins.
    void Leave(bool deletes)
    {
        var (player, before, goesBack) = (PlayerID, PlatformData.Load().userBeforeSignIn, deletes || CanReturn);
        var older = before != "" && RecordKeeper.I.NotesOn(before).account == "" ? RecordOf(before) : null;
        LocalSaveManager.I.Together(() =>
        {
            PlatformData.Change(static data =>
            {
                data.debts.Add(new() { pass = data.accountPass });
                (data.accountPass, data.userBeforeSignIn, data.signedInWith) = ("", "", []);
            });
            if (before != "" && goesBack) GoOnAs(before);
            else if (deletes) GoOnAs(AddPlayer());
            else
            {
                ChangeRecord(player, static record => record.BecomeAnother());
                RecordKeeper.I.ChangeNotes(player, static notes => (notes.account, notes.life) = ("", 0));
                // The game from before comes first among the saved ones, then those that were saved beside it.
                if (older is not null)
                    foreach (var game in (PlayerRecord[])[.. RecordKeeper.I.LoadAside(before).AsEnumerable().Reverse(), older])
                        RecordKeeper.I.LayAside(player, game);
            }
            if (!deletes) return;
            NotesKeeper.I.RemoveNotes(player);
            RecordKeeper.I.Forget(player);
        });
        SetPass("");
        HandOver();
        AskServer();
        EndSignOut(!deletes);
    }

    static void ChangeRecord(string player, Action<PlayerRecord> change)
    {
        var key = RecordKeeper.MakeKey(player);
        if (RecordKeeper.I.LoadRecord(key)?.Clone() is not { } record) return;
        change(record);
        RecordKeeper.I.SaveRecord(key, record);
    }

    /// Called when the server says that the player's ID belongs to somebody else: the player gets a new one. Returns false, and changes nothing, if
    /// the server perhaps doesn't know yet who is asking.
    public bool TakeOtherID(string refused)
    {
        if (OwnRecord?.userUID != refused || ProtocolManager.I.IsRunning) return true;
        if (!Servers.IsSure) return false;
        if (IsSignedIn && (!IsFirstSyncCompleted || _isPassRefused)) return false;
        ChangeRecord(PlayerID, static record => record.BecomeAnother());
        if (IsSignedIn) RecordKeeper.I.ChangeNotes(PlayerID, static notes => notes.isNew = true);
        Global.UpdatePlayer(OwnRecord!);
        return true;
    }

    /// Called with the player's answer: a server that has moved here knows the account, and what it has yet to hear of.
    public void AnswerMoved(bool hasMoved)
    {
        Servers.Answer(hasMoved);
        if (!hasMoved) return;
        _debtsElsewhere.Clear();
        _isPassRefused = false;
        AskServer();
    }

    AccountDebt? FindDebt() => PlatformData.Load().debts.Find(debt => !_debtsElsewhere.Contains(debt.pass));

    /// Removes the debt that the server has settled, or keeps it for the server that made its pass. Debts are sent in their order, so the answer is
    /// about the first one.
    void SettleDebt(AccountState state)
    {
        var debt = FindDebt()!;
        _open = null;
        if (state.IsUnknown) _debtsElsewhere.Add(debt.pass);
        else PlatformData.Change(data =>
            data.debts.Remove(data.debts.Find(other => (other.pass, other.isDeletion) == (debt.pass, debt.isDeletion))!));
        AskServer();
    }
}
