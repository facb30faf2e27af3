using static Fernwick.SavedGames;

namespace Fernwick;

/// Saved games beside the present one: those that were laid aside, and others of this computer. The latter may be somebody else's, so they are only
/// copied, and never changed. If a guest has forgotten to sign out, and somebody has played on in the guest's account, that progress is found here
/// after the sign-out.
public static class OtherGames
{
    /// Games that can go on in place of the present one: first those that were laid aside.
    public static List<PlayerRecord> All => Find(RecordKeeper.I.LoadAside(PlayerID));

    /// Names each game once: one of another account that was taken here is laid aside later, too.
    static List<PlayerRecord> Find(List<PlayerRecord> aside) => [.. aside.Concat(FindGamesHere()).DistinctBy(RecordKeeper.LookOf)];

    /// While an account is signed in, returns the game from before, unless it belongs to another account. Otherwise returns the games of all accounts
    /// that were signed in here. After each game come those that were laid aside for it.
    static List<PlayerRecord> FindGamesHere()
    {
        var (own, device) = (OwnNotes.account, PlatformData.Load());
        return [.. NotesKeeper.I.GetUserIDListInfo()!.IDList.Where(IsOffered)
            .SelectMany(static player => (PlayerRecord?[])[RecordOf(player), .. RecordKeeper.I.LoadAside(player)]).OfType<PlayerRecord>()];

        bool IsOffered(string player) => player != PlayerID && RecordKeeper.I.NotesOn(player).account is var account
            && (device.HasAccount ? player == device.userBeforeSignIn && (account == "" || account == own) : account != "");
    }

    /// Goes on with one of `All`, and lays the present game aside. The caller must restart the game.
    public static void Take(int index)
    {
        var (player, present, aside) = (PlayerID, OwnRecord!, RecordKeeper.I.LoadAside(PlayerID));
        var other = Find(aside)[index];
        aside.Remove(other);
        // Keep each state once: a look into several games, and back each time, would fill the list.
        aside.RemoveAll(game => (game.HowFar, game.GetCoin()) == (present.HowFar, present.GetCoin()));
        var next = Meeting.Take(other, present);
        next.userID = player;
        LocalSaveManager.I.Together(() =>
        {
            RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(player), next);
            RecordKeeper.I.SaveAside(player, [present, .. aside]);
            RecordKeeper.I.ChangeNotes(player, static notes => notes.isNew = true);
        });
        CloudLink.I.HandOver();
    }
}
