namespace Fernwick;

/// The player's record and the one at the server meet: at the start, on return from a pause, when the network is back, and every few seconds.
/// Until there is an answer the game is played as always.
public sealed partial class CloudLink
{
    const double SecondsBetweenLooks = 10, SecondsBetweenWrites = 5;

    /// New at each start, so that a copied folder can't pass for the first one.
    readonly string _run = $"{Guid.NewGuid():N}";
    int _sent;

    /// The question that is open, with the record that the server knows by its end. Only its answer is heard.
    AccountQuestion? _asked;
    PlayerRecord? _sending;

    /// An answer may have to wait for the end of a level.
    AccountState? _answer;

    double _lastAsked;

    /// Where the pointer was when the game last began anew by itself.
    Vector2? _pointerAtRefresh;

    /// Not while the game begins anew.
    static bool HasPlayer => NotesKeeper.I?.GetNotes() is not null && ProtocolManager.I is not null;
    static string Player => NotesKeeper.I.GetNotes()!.ID;
    static RecordNotes Own => RecordKeeper.I.NotesOn(Player);
    static PlayerRecord? Here => RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(Player));

    /// Set once this run of the game has heard what is there.
    public bool IsFirstSyncCompleted { get; private set; }

    /// A gift has come, or another game was laid aside: the fair has something to show.
    public bool HasNews { get; set; }

    /// What was last seen there.
    internal (string Stamp, PlayerRecord? Record) Seen { get; private set; } = ("", null);

    // ---- asking

    public void Look()
    {
        if (FindDebt() is { } debt) Ask(new(debt.isDeletion ? AccountDeed.Delete : AccountDeed.End, ReadKept(debt.pass), debt.life));
        else if (IsSignedIn) Ask(new(AccountDeed.Meet, _pass, Own.life) { Stamp = Seen.Stamp, IsSure = _onSignedOut is not null });
    }

    void Ask(AccountQuestion question)
    {
        (_asked, _answer) = (question, null);
        _lastAsked = World.Current.Clock.RealNow;
        AskSaved(question).HandleTask($"{question.Deed}", (isDone, state) =>
        {
            if (!ReferenceEquals(_asked, question)) return;
            _answer = state;
            if (isDone) Hear();
            else
            {
                _asked = null;
                // A single question gets lost on any network.
                if (_onSignedOut is null || _isSignOutLost) EndSignOut(false);
                else
                {
                    _isSignOutLost = true;
                    Look();
                }
            }
        });
    }

    /// What the question rests on is on the disk before it leaves.
    async Task<AccountState> AskSaved(AccountQuestion question)
    {
        await LocalSaveManager.I.SaveBeside();
        return await cloud.Ask(question);
    }

    IEnumerator<Wait> ProcessMeetings()
    {
        Look();
        while (true)
        {
            yield return Wait.NextFrame;
            if (_answer is not null) Hear();
            var pause = IsSignedIn && Own.isNew ? SecondsBetweenWrites : SecondsBetweenLooks;
            // An answer that has to wait is asked for anew: much may happen there meanwhile.
            if (World.Current.Clock.RealNow >= _lastAsked + pause && (_asked is null || _answer is not null)) Look();
        }
    }

    // ---- hearing

    /// A level is played to its end first, and a game that nobody sits at begins anew only once.
    bool MustBeWaiting =>
        PageManager.I?.GetCurrPageData()?.PageID is PageID.InGame or PageID.LoadingOutGame or PageID.LoadingRefresh
        || _pointerAtRefresh == World.Current.Input.PointerPosition;

    void Hear()
    {
        if (_asked is not { } asked || _answer is not { } state || !HasPlayer || ProtocolManager.I.IsRunning) return;
        if (asked.Deed != AccountDeed.Meet) HearOfDebt(state);
        else if (state.IsRefused || state.IsUnknown) (_asked, _answer, _isPassRefused) = (null, null, true);
        else if (state.Life > Own.life)
        {
            if (MustBeWaiting) return;
            Leave(isDeleted: true);
            ShowRefreshLoading();
        }
        else
        {
            try
            {
                Meet(asked, state);
            }
            catch (Exception e)
            {
                // The next look may bring one that this version can read.
                Log.Error("Cloud", "The record at the server can't be read.", e);
                (_asked, _answer) = (null, null);
            }
        }
    }

    void Meet(AccountQuestion asked, AccountState state)
    {
        var there = !state.IsKnown ? Read(state.Record) : state.Stamp == asked.Stamp ? Seen.Record : _sending;
        var (here, stored, isNew) = (Here ?? new(), there ?? new(), Own.isNew && Here is not null);
        var gifts = state.Gifts.ConvertAll(static gift => CloudForm.MakeFromDictionaryByAttribute<PlayerRecord.CSRewardData>(gift)!);
        var isQuiet = here.Knows(stored) && !here.Lacks(stored, gifts);
        if (!isQuiet && MustBeWaiting) return;
        (_asked, _answer, _isPassRefused, Seen, IsFirstSyncCompleted) = (null, null, false, (state.Stamp, there), true);

        var meeting = isQuiet ? new(here, isNew) : Meeting.Of(here, isNew, stored, gifts);
        if (!isQuiet) Keep(meeting);
        var isMissingThere = meeting.IsNew || !stored.Knows(meeting.Next) || stored.Lacks(meeting.Next, []);
        if (isMissingThere || _onSignedOut is not null && !state.IsSure) Send(state);
        else if (_onSignedOut is not null) FinishSignOut();
    }

    /// The game begins anew with a record from elsewhere.
    void Keep(Meeting meeting)
    {
        Log.Info("Cloud", $"The game {(meeting.IsFromThere ? "from the server" : "on this computer")} goes on."
            + (meeting.Aside is null ? "" : " The other one is laid aside."));
        var player = meeting.Next.userID = Player;
        RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(player), meeting.Next, () =>
        {
            RecordKeeper.I.ChangeNotes(player, notes =>
                (notes.isNew, notes.isAsideNews) = (meeting.IsNew, notes.isAsideNews || meeting.Aside is not null));
            if (meeting.Aside is { } aside) RecordKeeper.I.LayAside(player, aside);
        });
        if (meeting.IsFromThere) ShowRefreshLoading();
        else if (Global.Player is not null)
        {
            Global.UpdatePlayer(meeting.Next);
            HasNews = true;
        }
    }

    /// The record whole, at the end of its line this run's next number if there is news.
    void Send(AccountState there)
    {
        if (Own.isNew)
        {
            var next = Here!.Clone();
            next.line = PlayerRecord.Join(next.line, [new() { run = _run, number = ++_sent }]);
            RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(Player), next,
                static () => RecordKeeper.I.ChangeNotes(Player, static notes => notes.isNew = false));
        }
        _sending = Here!;
        Ask(new(AccountDeed.Meet, _pass, Own.life)
        {
            Stamp = there.Stamp, Record = CloudForm.MakeToDictionaryByAttribute(_sending), IsSure = _onSignedOut is not null,
        });
    }

    // ---- the screens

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
        while (IsSignedIn && !IsFirstSyncCompleted && World.Current.Clock.RealNow < end) yield return Wait.NextFrame;
    }

    static PlayerRecord? Read(Fields? fields) =>
        fields is null ? null : PlayerRecord.Tidy(CloudForm.MakeFromDictionaryByAttribute<PlayerRecord>(fields)!);
}
