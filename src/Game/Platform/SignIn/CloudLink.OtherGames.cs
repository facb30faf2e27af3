namespace Fernwick;

/// Saved games beside the present one: those that were laid aside, and the one that was played here before the sign-in. That one may be somebody
/// else's: a guest may have forgotten to sign out.
public sealed partial class CloudLink
{
    /// Games that can go on in place of the present one: first those that were laid aside, then the one from before the sign-in, unless it belongs to
    /// another account.
    public List<PlayerRecord> OtherGames => [.. RecordKeeper.I.LoadAside(PlayerID), .. FindBefore() is { } before ? [before] : (PlayerRecord[])[]];

    PlayerRecord? FindBefore()
    {
        var before = PlatformData.Load().userBeforeSignIn;
        return before != "" && RecordKeeper.I.NotesOn(before) is var notes && (notes.account == "" || notes.account == OwnNotes.account)
            ? RecordOf(before) : null;
    }

    /// Goes on with one of `OtherGames`, and lays the present game aside. The caller must restart the game. The game from before the sign-in is only
    /// copied, since it may be somebody else's.
    public void TakeOtherGame(int index)
    {
        var (player, present, aside, before) = (PlayerID, OwnRecord!, RecordKeeper.I.LoadAside(PlayerID), PlatformData.Load().userBeforeSignIn);
        var isBefore = index >= aside.Count;
        var other = isBefore ? FindBefore()! : aside[index];
        aside.Remove(other);
        // An unchanged copy of the game from before is in the list already.
        if (present.copyOf != MarkOf(before) || HasGoneOn(before)) aside.Insert(0, present);
        var next = Meeting.Take(other, present);
        next.userID = player;
        if (isBefore) next.copyOf = MarkOf(before);
        // Without a game from before, each game in the list is somebody's own.
        else if (before == "") present.copyOf = next.copyOf = "";
        LocalSaveManager.I.Together(() =>
        {
            RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(player), next);
            RecordKeeper.I.SaveAside(player, aside);
            RecordKeeper.I.ChangeNotes(player, static notes => notes.isNew = true);
        });
        HandOver();
    }

    // ---- the game from before the sign-in

    /// True if the account was signed in since the game was started: whoever signs out then knows of it.
    bool _hasSignedInNow;

    /// Marks copies of the game from before the sign-in. Once that game is played on, its older copies no longer count.
    static string MarkOf(string before) => $"{before} {RecordOf(before)?.deeds}";

    /// Returns whether the player of the game from before the sign-in has gone on in the account: with a copy, or without noticing that somebody has
    /// forgotten to sign out. Taking that game is one deed. Purchases are none.
    bool HasGoneOn(string before) => OwnRecord is { } own && RecordOf(before) is { } older
        && (own.copyOf == MarkOf(before) || !_hasSignedInNow && PlatformData.Load().likeBefore == MarkOf(before))
        && (own.deeds > older.deeds + 1 || RecordKeeper.LookOf(own) != RecordKeeper.LookOf(older));

    /// Returns whether players can't tell the two games apart. A look around the fair can count as two or three deeds, but nobody notices them.
    static bool AreAlike(PlayerRecord? one, PlayerRecord? other) => one is { line.Count: > 0 } && other is not null
        && one.Knows(other) && other.Knows(one) && RecordKeeper.LookOf(one) == RecordKeeper.LookOf(other)
        && one.contests.nickName == other.contests.nickName && Math.Abs(one.deeds - other.deeds) <= 3;

    /// Lets the game from before the sign-in go on where its player has left off in the account.
    void ReturnGames(string before)
    {
        var mark = MarkOf(before);
        foreach (var game in RecordKeeper.I.LoadAside(PlayerID).AsEnumerable().Reverse())
            if (game.copyOf == mark) RecordKeeper.I.LayAside(before, game);
        if (!HasGoneOn(before)) return;
        var (older, next) = (RecordOf(before)!, OwnRecord!.Clone());
        // Copies in the list are earlier states of the same game. After daily visits, they would take the places of all other games: so only the one
        // that is further stays, and the one with more coins.
        var games = RecordKeeper.I.LoadAside(before);
        var copies = games.FindAll(static game => game.copyOf != "");
        var (furthest, richest) = (copies.MaxBy(static game => game.HowFar), copies.MaxBy(static game => game.GetCoin()));
        RecordKeeper.I.SaveAside(before, games.FindAll(game => game.copyOf == ""
            || game == furthest && game.HowFar.CompareTo(next.HowFar) > 0 || game == richest && game.GetCoin() > next.GetCoin()));
        RecordKeeper.I.LayAside(before, older);
        (next.userID, next.userUID, next.copyOf) = (before, older.userUID, mark);
        RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(before), next);
    }
}
