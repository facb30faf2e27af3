namespace Fernwick;

/// What comes of it when two states of one player's record meet: the one here, and the one at the server. No clock has a say.
/// IsNew: something was won, spent or chosen here since the last sending.
public sealed record Meeting(PlayerRecord Next, bool IsNew)
{
    public bool IsFromThere { get; private init; }

    /// The other one of two games side by side, as it was.
    public PlayerRecord? Aside { get; private init; }

    public static Meeting Of(PlayerRecord here, bool isNew, PlayerRecord there, List<PlayerRecord.CSRewardData> gifts)
    {
        var (next, other, aside) = (here, there, default(PlayerRecord));
        if (here.Knows(there)) { }
        else if (there.Knows(here) && !isNew)
        {
            (next, other) = (there, here);
            // Another computer was further.
            if (there.HasLeftBehind(here)) aside = here;
        }
        else
        {
            // Two games side by side: the one that is further goes on, and the other one is kept.
            if (here.HowFar.CompareTo(there.HowFar) <= 0) (next, other, isNew) = (there, here, false);
            aside = other;
        }
        next = next.Clone();
        // Others know the player by the ID that the server has seen first.
        if (aside is not null && !string.IsNullOrEmpty(there.userUID)) next.userUID = there.userUID;
        if (aside == there) next.LeaveBehind(there);
        next.GiveWhatIsMissing(other, gifts);
        if (aside is null && other == here) FairEvents.ChangeComputer(next, here);
        // A level that was begun elsewhere is played there.
        if (other == here) next.isPlaying = false;
        return new(next, isNew) { IsFromThere = other == here, Aside = aside };
    }

    /// The other game goes on from now on. What the present one has, it gets; what the server has seen, it knows.
    public static PlayerRecord Take(PlayerRecord other, PlayerRecord present)
    {
        var next = other.Clone();
        next.GiveWhatIsMissing(present, []);
        next.line = PlayerRecord.Join(other.line, present.line);
        next.userUID = present.userUID;
        next.deeds++;
        return next;
    }
}
