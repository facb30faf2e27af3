namespace Fernwick;

/// <summary>Chooses between two states of one player's record: the one here, and the one at the server. Clocks play no part in it.
/// `Next`: the record that goes on. `IsNew`: true if it holds something that was won, spent or chosen here since it was last sent.</summary>
public sealed record Meeting(PlayerRecord Next, bool IsNew)
{
    public bool IsFromThere { get; private init; }

    /// <summary>The record that doesn't go on, unchanged, if each of the two has progress that the other one lacks; otherwise null.</summary>
    public PlayerRecord? Aside { get; private init; }

    public static Meeting Of(PlayerRecord here, bool isNew, PlayerRecord there, List<PlayerRecord.CSRewardData> gifts)
    {
        var (next, other, aside) = (here, there, default(PlayerRecord));
        if (here.Knows(there)) { }
        else if (there.Knows(here) && !isNew)
        {
            (next, other) = (there, here);
            // Another computer has laid this game aside, or has gone on with one that is less far.
            if (there.HasLeftBehind(here) || there.level < here.level) aside = here;
        }
        else
        {
            // Each record has progress that the other one lacks: the one that is further goes on, and the other one is kept.
            if (here.HowFar.CompareTo(there.HowFar) <= 0) (next, other, isNew) = (there, here, false);
            aside = other;
        }
        next = next.Clone();
        // Keep the ID that the server has, because other players know this player by it.
        if (aside is not null && !string.IsNullOrEmpty(there.userUID)) next.userUID = there.userUID;
        if (aside == there) next.LeaveBehind(there, there.line.TakeLast(1));
        next.GiveWhatIsMissing(other, gifts);
        if (aside is null && other == here) FairEvents.ChangeComputer(next, here);
        // Each computer goes on in its own level, unless the game that has paid for it is laid aside.
        if (other == here) (next.isPlaying, next.levelTicks, next.lastPlayedLevelCategoryID) =
            (here.isPlaying && aside is null, here.levelTicks, here.lastPlayedLevelCategoryID);
        return new(next, isNew) { IsFromThere = other == here, Aside = aside };
    }

    /// <summary>Returns a copy of the other game, to be played instead of the present one. It gets the purchases and gifts of the present one, and
    /// counts as newer than all that the server has seen.</summary>
    public static PlayerRecord Take(PlayerRecord other, PlayerRecord present)
    {
        var next = other.Clone();
        next.KeepGoodsOfOthers(present);
        next.GiveWhatIsMissing(present, []);
        // Other computers may have an older state of the present game, and must keep it: the other game may be somebody else's.
        next.LeaveBehind(present, present.line);
        next.userUID = present.userUID;
        // The board of an interrupted level was not laid aside with the game: the level begins anew.
        next.isPlaying = false;
        return next;
    }
}
