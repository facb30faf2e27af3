using static Fernwick.SavedGames;

namespace Fernwick;

/// <summary>Saved games beside the present one: those that were laid aside, and the computer's own one while an account is signed in. That one may be
/// somebody else's, so it is only copied, and never changed.</summary>
public static class OtherGames
{
    /// <summary>Games that can go on in place of the present one, each once: a copy of the computer's own game is laid aside later, too.</summary>
    public static List<PlayerRecord> All =>
        [.. RecordKeeper.I.LoadAside(PlayerID).Concat(FindGamesBefore()).DistinctBy(RecordKeeper.LookOf)];

    /// <summary>Returns the game from before the sign-in and those that were laid aside for it, unless they belong to another account.</summary>
    internal static IEnumerable<PlayerRecord> FindGamesBefore() =>
        PlatformData.Load().userBeforeSignIn is not "" and var before && RecordOf(before) is { } game
            && RecordKeeper.I.NotesOn(before).account is var account && (account == "" || account == OwnNotes.account)
            ? [game, .. RecordKeeper.I.LoadAside(before)] : [];

    /// <summary>Goes on with one of `All`, and lays the present game aside. The caller must restart the game.</summary>
    public static void Take(PlayerRecord other)
    {
        var (player, present, next) = (PlayerID, OwnRecord!, Meeting.Take(other, OwnRecord!));
        next.userID = player;
        LocalSaveManager.I.Together(() =>
        {
            RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(player), next);
            RecordKeeper.I.LayAside(player, present, other);
            RecordKeeper.I.ChangeNotes(player, static notes => notes.isNew = true);
        });
        CloudLink.I.HandOver();
    }
}
