using static Fernwick.SavedGames;

namespace Fernwick;

/// <summary>Enters and leaves accounts.</summary>
public sealed partial class CloudLink
{
    /// <summary>True if the server no longer accepts the pass. The game then plays as without a network,
    /// until the player signs in to the same account again.</summary>
    bool _isPassRefused;

    /// <summary>True if an account is signed in here: only then does the server keep the player's record.</summary>
    public bool IsSignedIn => cloud.AccountPass != "";
    public bool IsPassRefused => _isPassRefused;

    /// <summary>Hands over what the player has paid for. Set by `Global.Connect`.</summary>
    public Action HandOver { get; set; } = static () => { };

    internal void SetPass(string pass) => (cloud.AccountPass, _isPassRefused, Seen) = (pass, false, ("", null));

    /// <summary>The provider whose sign-in has just succeeded: the lobby says so.</summary>
    public string LastSignIn { get; set; } = "";

    /// <summary>Provider of an account that was deleted, here or on another computer, until the lobby says so.</summary>
    public string LastDeletion { get; set; } = "";

    // ---- signing in

    internal void Enter(SignedIn answer, string usedProvider)
    {
        // A sign-in here, before the player has said whether the server has moved, means no.
        if (Servers.FormerAddress != "") Servers.Answer(false);
        LocalSaveManager.I.Together(() =>
        {
            GoOnAfterSignIn(answer, Servers);
            PlatformData.Change(data => (data.accountPass, data.isRefusalTold) = (Cipher.Encrypt(answer.Pass), false));
            Providers.Note(answer.State.Providers ?? [usedProvider], usedProvider);
        });
        SetPass(answer.Pass);
        HandOver();
        // The answer decides how this game goes on (`Meet`).
        AskServer();
    }

    /// <summary>Called with the player's answer: a server that has moved here knows the account, and what it has yet to hear of.</summary>
    public void AnswerMoved(bool hasMoved)
    {
        Servers.Answer(hasMoved);
        if (!hasMoved) return;
        _debtsElsewhere.Clear();
        _isPassRefused = false;
        AskServer();
    }

    /// <summary>Called when the server says that the player's ID belongs to somebody else: the player gets a new one. Returns false, and changes
    /// nothing, if the server perhaps doesn't know yet who is asking.</summary>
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

    // ---- signing out

    Action<bool>? _onSignedOut;

    /// <summary>A sign-out has two tries. The first one is over when a question gets lost, when the server turns it away, or when another computer
    /// writes the record before this one.</summary>
    bool _isLastTry;

    /// <summary>Passes of debts that belong to another server, and wait until the game connects to that one again. A debt is a sign-out or a deletion
    /// that the server has not confirmed yet.</summary>
    readonly HashSet<string> _debtsElsewhere = [];

    /// <summary>The game that goes on here after a sign-out; null if that is the present one.</summary>
    public PlayerRecord? GameBefore => Providers.CanReturn && PlatformData.Load().userBeforeSignIn is not "" and var before
        ? RecordOf(before) ?? new() : null;

    /// <summary>Signs out once the account has the player's whole progress and all purchases.
    /// `callback` gets false if that is not possible now.</summary>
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
        (_onSignedOut, _isLastTry) = (null, false);
        callback?.Invoke(isDone);
    }

    /// <summary>Removes the account's game and its notes from this computer at once. The server is told as soon as it can be reached.</summary>
    public void DeleteAccount()
    {
        PlatformData.Change(data => data.debts.Add(new() { isDeletion = true, life = OwnNotes.life, pass = data.accountPass }));
        // The game that goes on may look the same: a sign-out leaves a copy of the account's game.
        if (PlatformData.Load().userBeforeSignIn != "") LastDeletion = Providers.SignedInWith.FirstOrDefault() ?? "";
        Leave(deletes: true);
    }

    /// <summary>Deletes what the server keeps of a player without an account.</summary>
    public void RequestDeleteUser(Action<bool> callback) => cloud.DeleteEverything().HandleTask("DeleteEverything", callback);

    /// <summary>`deletes`: true if the account's game goes from this computer.</summary>
    void Leave(bool deletes)
    {
        LocalSaveManager.I.Together(() =>
        {
            GoOnAfterSignOut(deletes, Providers.CanReturn);
            PlatformData.Change(static data =>
            {
                data.debts.Add(new() { pass = data.accountPass });
                (data.accountPass, data.userBeforeSignIn, data.signedInWith) = ("", "", []);
            });
        });
        SetPass("");
        HandOver();
        AskServer();
        EndSignOut(!deletes);
    }

    // ---- what the server has yet to hear of

    public bool HasDebts => FindDebt() is not null;

    AccountDebt? FindDebt() => PlatformData.Load().debts.Find(debt => !_debtsElsewhere.Contains(debt.pass));

    /// <summary>Removes the debt that the server has settled, or keeps it for the server that made its pass. Debts are sent in their order, so the
    /// answer is about the first one.</summary>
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
