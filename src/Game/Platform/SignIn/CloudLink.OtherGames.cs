namespace Fernwick;

/// Saved games beside the present one: those that were laid aside, and the one that was played here before the last sign-in or sign-out. That one may
/// be somebody else's, so it is only copied, and never changed. Whoever has played in the account of a guest, who had forgotten to sign out, finds
/// that progress there after the sign-out.
public sealed partial class CloudLink
{
    /// Games that can go on in place of the present one: first those that were laid aside, then the one from before.
    public List<PlayerRecord> OtherGames => [.. RecordKeeper.I.LoadAside(PlayerID), .. FindBefore() is { } before ? [before] : (PlayerRecord[])[]];

    /// Returns null if there is no game from before, or if it belongs to another account than the one that is signed in.
    static PlayerRecord? FindBefore()
    {
        var data = PlatformData.Load();
        if (data.userBeforeSignIn == "") return data.userBeforeSignOut != PlayerID ? RecordOf(data.userBeforeSignOut) : null;
        return RecordKeeper.I.NotesOn(data.userBeforeSignIn).account is var account && (account == "" || account == OwnNotes.account)
            ? RecordOf(data.userBeforeSignIn) : null;
    }

    /// Goes on with one of `OtherGames`, and lays the present game aside. The caller must restart the game.
    public void TakeOtherGame(int index)
    {
        var (player, present, aside) = (PlayerID, OwnRecord!, RecordKeeper.I.LoadAside(PlayerID));
        var other = index < aside.Count ? aside[index] : FindBefore()!;
        aside.Remove(other);
        // Who looks into several games, and comes back each time, would fill the list with the same one.
        aside.RemoveAll(game => (game.HowFar, game.GetCoin()) == (present.HowFar, present.GetCoin()));
        var next = Meeting.Take(other, present);
        next.userID = player;
        LocalSaveManager.I.Together(() =>
        {
            RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(player), next);
            RecordKeeper.I.SaveAside(player, [present, .. aside]);
            RecordKeeper.I.ChangeNotes(player, static notes => notes.isNew = true);
        });
        HandOver();
    }
}
