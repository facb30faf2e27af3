namespace Fernwick;

/// <summary>Decides which of the saved games on this computer is played, and for which account.</summary>
static class SavedGames
{
    public static string PlayerID => NotesKeeper.I.GetNotes()!.ID;
    public static RecordNotes OwnNotes => RecordKeeper.I.NotesOn(PlayerID);
    public static PlayerRecord? OwnRecord => RecordOf(PlayerID);
    public static PlayerRecord? RecordOf(string player) => RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(player));

    /// <summary>Chooses the saved game to go on with after a sign-in. First choice: a game of this account that is still on this computer. Second:
    /// the present game, if it belongs to no account and the server has none.
    /// Otherwise the server's game, while the present one stays here for later.</summary>
    public static void GoOnAfterSignIn(SignedIn answer, KnownServers servers)
    {
        var (account, life, present, stored) = (answer.Account, answer.State.Life, PlayerID, CloudLink.Read(answer.State.Record));
        // Each deletion of an account raises its `life` by one. The number on this computer may be higher than the server's, because a server that
        // has lost its data counts from the start.
        var next = NotesKeeper.I.GetUserIDListInfo()!.IDList.Find(id =>
            RecordKeeper.I.NotesOn(id) is var notes && servers.IsSame(account, notes.account) && notes.life >= life);
        next ??= answer.State.Record is null && OwnNotes.account == "" ? present : AddPlayer(stored);
        // A server that has lost its data looks like a stranger's one at the same address, which could empty the game.
        if (RecordKeeper.I.NotesOn(next).account is var former && former.Contains(':') && former != account && RecordOf(next) is { } known)
            RecordKeeper.I.LayAside(next, known);
        RecordKeeper.I.ChangeNotes(next, notes => (notes.account, notes.life) = (account, life));
        if (stored?.userUID is { } userUID) ChangeRecord(next, record => record.userUID = userUID);
        // If the player signed in with an old version of the game, `userBeforeSignIn` is set already: keep it, and lay the present game aside.
        if (next != present && PlatformData.Load().userBeforeSignIn == "") PlatformData.Change(data => data.userBeforeSignIn = present);
        else if (next != present && OwnRecord is { } older) RecordKeeper.I.LayAside(next, older);
        GoOnAs(next);
    }

    /// <summary>Goes on with the saved game from before the sign-in. If there is none, the present game goes on under a new ID and without an
    /// account, since somebody else may play it. It also goes on if the player can't sign in to the account again (`canReturn`), and the one from
    /// before is laid aside. `deletes`: true if the account's game goes from this computer; without a game from before, a new one begins.</summary>
    public static void GoOnAfterSignOut(bool deletes, bool canReturn)
    {
        var (player, before) = (PlayerID, PlatformData.Load().userBeforeSignIn);
        if (before != "" && (deletes || canReturn)) GoOnAs(before);
        else if (deletes) GoOnAs(AddPlayer());
        else
        {
            // The last one that is laid aside comes first among the saved games.
            foreach (var game in OtherGames.FindGamesBefore().Reverse()) RecordKeeper.I.LayAside(player, game);
            ChangeRecord(player, static record => record.BecomeAnother());
            RecordKeeper.I.ChangeNotes(player, static notes => (notes.account, notes.life) = ("", 0));
        }
        if (!deletes) return;
        NotesKeeper.I.RemoveNotes(player);
        RecordKeeper.I.Forget(player);
    }

    /// <summary>Adds a player with the settings of this computer, and returns their ID. Without a record, it is a new player.</summary>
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

    public static void ChangeRecord(string player, Action<PlayerRecord> change)
    {
        var key = RecordKeeper.MakeKey(player);
        if (RecordKeeper.I.LoadRecord(key)?.Clone() is not { } record) return;
        change(record);
        RecordKeeper.I.SaveRecord(key, record);
    }
}
