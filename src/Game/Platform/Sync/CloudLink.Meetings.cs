using System.Text;
using static Fernwick.SavedGames;

namespace Fernwick;

/// <summary>Compares the player's record with the one at the server: at the start, after a pause, and every few seconds.
/// The game goes on meanwhile.</summary>
public sealed partial class CloudLink
{
    const double SecondsBetweenLooks = 10, SecondsBetweenWrites = 5;

    /// <summary>ID of this run of the game. New at each start, so that a copied data folder isn't taken for the original.</summary>
    readonly string _run = $"{Guid.NewGuid():N}";
    int _lastNumber;

    /// <summary>The latest question, until the game has dealt with its answer; null if there is none.
    /// Answers to earlier questions are ignored.</summary>
    OpenQuestion? _open;

    /// <summary>Real time of the latest question, in seconds.</summary>
    double _lastAsked;

    /// <summary>`Sent`: the player's record in the question, or null.</summary>
    sealed record OpenQuestion(AccountQuestion Asked, PlayerRecord? Sent)
    {
        /// <summary>Null until the server answers. The game may have to wait for the end of a level before it deals with the answer.</summary>
        public AccountState? Answer { get; set; }
    }

    /// <summary>Position of the pointer when the game last restarted by itself.</summary>
    Vector2? _pointerAtRefresh;

    /// <summary>False while the game restarts.</summary>
    static bool HasPlayer => NotesKeeper.I?.GetNotes() is not null && ProtocolManager.I is not null;

    /// <summary>True once the server has answered since the start or the last pause.</summary>
    public bool IsFirstSyncCompleted { get; private set; }

    /// <summary>True if the fair may have something new to show: a gift has come, another game was laid aside, or the game was paused.</summary>
    public bool HasNews { get; set; }

    /// <summary>The record that the server had at the last answer, and its stamp.</summary>
    internal (string Stamp, PlayerRecord? Record) Seen { get; private set; } = ("", null);

    // ---- questions

    /// <summary>Asks for the record at the server. Deletions and sign-outs that the server has yet to hear of come first.</summary>
    public void AskServer()
    {
        if (FindDebt() is { } debt) Ask(new(debt.isDeletion ? AccountDeed.Delete : AccountDeed.End, ReadKept(debt.pass), debt.life));
        else if (IsSignedIn) Ask(new(AccountDeed.Meet, cloud.AccountPass, OwnNotes.life) { Stamp = Seen.Stamp, IsSure = _onSignedOut is not null });
    }

    void Ask(AccountQuestion question, PlayerRecord? sent = null)
    {
        var open = _open = new(question, sent);
        _lastAsked = World.Current.Clock.RealNow;
        AskSaved(question).HandleTask($"{question.Deed}", (isDone, state) =>
        {
            if (!ReferenceEquals(_open, open)) return;
            open.Answer = state;
            if (isDone) TryTakeAnswer();
            else
            {
                _open = null;
                // One question may get lost on any network: a sign-out fails only after the second one.
                if (_onSignedOut is null || _isLastTry) EndSignOut(false);
                else
                {
                    _isLastTry = true;
                    AskServer();
                }
            }
        });
    }

    /// <summary>Saves everything first: after a power cut, the server must not know more than this computer.</summary>
    async Task<AccountState> AskSaved(AccountQuestion question)
    {
        await LocalSaveManager.I.SaveBeside();
        return await cloud.Ask(question);
    }

    IEnumerator<Wait> ProcessMeetings()
    {
        AskServer();
        while (true)
        {
            yield return Wait.NextFrame;
            if (_open is { Answer: not null }) TryTakeAnswer();
            var pause = IsSignedIn && OwnNotes.isNew ? SecondsBetweenWrites : SecondsBetweenLooks;
            // If an answer has to wait, ask again: the server's record may change meanwhile.
            if (World.Current.Clock.RealNow >= _lastAsked + pause && _open is not { Answer: null }) AskServer();
        }
    }

    // ---- answers

    /// <summary>True while the game must not restart: until a level has ended, before the end, and if nobody has moved the pointer since the last
    /// restart, except for a sign-out.</summary>
    bool MustWait =>
        _isLeaving || PageManager.I?.GetCurrPageData()?.PageID is PageID.InGame or PageID.LoadingOutGame or PageID.LoadingRefresh
        || _onSignedOut is null && _pointerAtRefresh == World.Current.Input.PointerPosition;

    /// <summary>Deals with the answer, or leaves it for a later frame if the game can't do that now.</summary>
    void TryTakeAnswer()
    {
        if (_open is not { Answer: { } state } open || !HasPlayer || ProtocolManager.I.IsRunning) return;
        if (open.Asked.Deed != AccountDeed.Meet) SettleDebt(state);
        else if (state.IsRefused || state.IsUnknown)
        {
            (_open, HasNews, _isPassRefused) = (null, HasNews || !_isPassRefused, true);
            // The account may be somebody else's, or belong to another server, so the player must be able to leave it. The game stays here.
            if (_onSignedOut is not null) Leave(deletes: false);
        }
        else if (state.IsTurnedAway)
        {
            _open = null;
            // Somebody with a copied pass may fill the account's record, or write it all the time. Only a sign-out ends that pass, so the player can
            // leave all the same. The game stays on this computer.
            if (_isLastTry) FinishSignOut();
            // The server may only be busy. `ProcessMeetings` asks again in some seconds.
            else _isLastTry = _onSignedOut is not null;
        }
        else if (state.Life > OwnNotes.life)
        {
            if (MustWait) return;
            // The account was deleted elsewhere.
            LastDeletion = Providers.SignedInWith.FirstOrDefault() ?? "";
            // If it has taken over the game of this computer, that one stays: it may be somebody else's.
            Leave(deletes: PlatformData.Load().userBeforeSignIn != "");
            ShowRefreshLoading();
        }
        else
        {
            try
            {
                Meet(open, state);
            }
            catch (Exception e)
            {
                // A later answer may bring a record that this version can read.
                Log.Error("Cloud", "The record at the server can't be read.", e);
                _open = null;
                EndSignOut(false);
            }
        }
    }

    /// <summary>Compares the record of this computer (`here`) with the one at the server (`there`). Saves the record that goes on, and sends it to
    /// the server if the server lacks a part of it.</summary>
    void Meet(OpenQuestion open, AccountState state)
    {
        var there = !state.IsKnown ? Read(state.Record) : state.Stamp == open.Asked.Stamp ? Seen.Record : open.Sent;
        // An older backup was restored there, and has brought back a game that was deleted since: only what was paid for counts.
        if (there is not null && state.Life < OwnNotes.life)
            there = new() { purchasedShopItemDataList = there.purchasedShopItemDataList, receivedGiftList = there.receivedGiftList };
        var (here, stored, isNew) = (OwnRecord ?? new(), there ?? new(), OwnNotes.isNew && OwnRecord is not null);
        var gifts = state.Gifts.ConvertAll(static gift => CloudForm.MakeFromDictionaryByAttribute<PlayerRecord.CSRewardData>(gift)!);
        if (here.Lacks(new(), gifts) && !HasRoomFor(gifts, here)) gifts = [];
        var isQuiet = here.Knows(stored) && !here.Lacks(stored, gifts);
        if (!isQuiet && MustWait) return;
        (_open, _isPassRefused, Seen, IsFirstSyncCompleted) = (null, false, (state.Stamp, there), true);
        if (state.Providers is { } providers) Providers.Note(providers, Providers.SignedInWith.FirstOrDefault());

        var meeting = isQuiet ? new(here, isNew) : Meeting.Of(here, isNew, stored, gifts);
        if (!isQuiet) Keep(meeting);
        var isMissingThere = meeting.IsNew || !stored.Knows(meeting.Next) || stored.Lacks(meeting.Next, []);
        if (DevSettings.I is { ShowSyncToast: true })
        {
            var outcome = meeting.IsFromThere ? "the server's goes on here"
                : isMissingThere ? "this computer's goes to the server" : "both are the same";
            ToastManager.I?.Show($"Records compared: {outcome}.");
        }
        // Somebody else with a pass may write the record all the time. At the second time, sign out without the newest progress, which stays here.
        var isLate = _onSignedOut is not null && open.Sent is not null && !state.IsKnown;
        if ((isMissingThere || _onSignedOut is not null && !state.IsSure) && !(isLate && _isLastTry))
        {
            _isLastTry |= isLate;
            Send(state);
        }
        else if (_onSignedOut is not null) FinishSignOut();
    }

    /// <summary>Saves the record that goes on, and the one that is laid aside. Restarts the game if the record comes from the server.</summary>
    void Keep(Meeting meeting)
    {
        Log.Info("Cloud", $"The game {(meeting.IsFromThere ? "from the server" : "on this computer")} goes on."
            + (meeting.Aside is null ? "" : " The other one is laid aside."));
        var player = meeting.Next.userID = PlayerID;
        RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(player), meeting.Next, () =>
        {
            RecordKeeper.I.ChangeNotes(player,
                notes => (notes.isNew, notes.isAsideNews) = (meeting.IsNew, notes.isAsideNews || meeting.Aside is not null));
            if (meeting.Aside is { } aside) RecordKeeper.I.LayAside(player, aside);
        });
        if (meeting.IsFromThere) ShowRefreshLoading();
        else if (Global.Player is not null)
        {
            Global.UpdatePlayer(meeting.Next);
            HasNews = true;
        }
    }

    /// <summary>Sends the whole record. If the player has won, spent or chosen something since the record was last sent, first raises the number of
    /// this run in `line`: by these numbers, computers tell which record is newer.</summary>
    void Send(AccountState there)
    {
        if (OwnNotes.isNew)
        {
            var next = OwnRecord!.Clone();
            next.line = PlayerRecord.Join(next.line, [new() { run = _run, number = ++_lastNumber }]);
            RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(PlayerID), next,
                static () => RecordKeeper.I.ChangeNotes(PlayerID, static notes => notes.isNew = false));
        }
        var sent = OwnRecord!;
        Ask(new(AccountDeed.Meet, cloud.AccountPass, OwnNotes.life)
        {
            Stamp = there.Stamp, Record = sent.ToCloud(), IsSure = _onSignedOut is not null,
        }, sent);
    }

    // ---- the screens

    /// <summary>Restarts the game with another record. Not needed during the title, which has not loaded the record yet.</summary>
    public static void ShowRefreshLoading()
    {
        if (Global.Player is null) return;
        I._pointerAtRefresh = World.Current.Input.PointerPosition;
        PopupManager.I.ClearPopups();
        PageManager.I.Push(PageID.LoadingRefresh, true);
    }

    /// <summary>Waits a moment for the server's record, so that the game begins with what the player has done on other computers.</summary>
    public IEnumerator<Wait> WaitForFirstSync()
    {
        const double Patience = 3;
        // The game may have restarted during a sign-out, which would later break off a level. Wait until the player has read that it is over.
        while (_onSignedOut is not null || PopupManager.I.GetStackCount() > 0) yield return Wait.NextFrame;
        var end = World.Current.Clock.RealNow + Patience;
        while (IsSignedIn && !IsFirstSyncCompleted && World.Current.Clock.RealNow < end) yield return Wait.NextFrame;
    }

    // ---- records with room for more progress

    /// <summary>Returns null for a record without room for more progress:
    /// somebody else with a pass has filled it, so the game of this computer goes on.</summary>
    internal static PlayerRecord? Read(Fields? fields) =>
        fields is not null && PlayerRecord.Tidy(PlayerRecord.FromCloud(fields)) is var record && HasRoom(record) ? record : null;

    /// <summary>A stranger's server could send so many gifts that no other one takes the game any more.</summary>
    static bool HasRoomFor(List<PlayerRecord.CSRewardData> gifts, PlayerRecord record)
    {
        var next = record.Clone();
        next.GiveWhatIsMissing(new(), gifts);
        return HasRoom(next);
    }

    static bool HasRoom(PlayerRecord record) =>
        RecordSize.Measure(Encoding.UTF8.GetBytes(CloudJson.Write(record.ToCloud()))) <= RecordSize.Most / 2;
}
