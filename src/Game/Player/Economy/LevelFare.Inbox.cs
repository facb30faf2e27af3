namespace Fernwick;

/// <summary>Lives and tickets that the player has no room for come as letters into an inbox.
/// If that is full, they become time in which levels cost nothing.</summary>
public abstract partial class LevelFare
{
    public abstract int InboxMax { get; }
    public abstract int MinutesForSurplus { get; }
    protected abstract string SourceID { get; }

    /// <summary>Null before the first visit to the fair.</summary>
    public abstract ref List<PlayerRecord.SurplusData>? Inbox(PlayerRecord record);

    public bool IsInboxFull(PlayerRecord record) => Inbox(record)?.Count >= InboxMax;

    /// <summary>Returns how many letters of the inbox the player has room for now.</summary>
    public int CountUsable(PlayerView? player) =>
        player is not null && HasRoom(player) ? Math.Min(MissingNow(player), Inbox(player.Record)?.Count ?? 0) : 0;

    /// <summary>Returns whether there is room for one more life or ticket. Always false while levels cost nothing.</summary>
    public bool HasRoom(PlayerView player) => MissingNow(player) > 0 && !IsFree(player);

    /// <summary>Returns whether levels cost nothing now.</summary>
    public bool IsFree(PlayerView player) => player.IsActivatedTimeBasedItem(Unlimited, GameTimeManager.UtcNow.Ticks);

    /// <summary>Puts lives or tickets into the inbox. If it is full or missing, the rest becomes time in which levels cost nothing.</summary>
    public void AddSurplus(PlayerRecord record, int count, string sourceID = "")
    {
        for (; count > 0 && Inbox(record)?.Count < InboxMax; count--) PutIntoInbox(record, sourceID);
        if (count > 0) record.AddTimeBasedItem(Unlimited, count * 60L * MinutesForSurplus);
    }

    const int MaxOpenedLetters = 10;

    /// <summary>Keeps the letters of a reward that has come as time, energy or coins, so that the player can still read them.</summary>
    public void KeepOpened(PlayerRecord record, int count, string sourceID, bool asEnergy = false, bool asCoins = false)
    {
        if (sourceID == "" || Inbox(record) is null) return;
        var opened = record.openedLetters;
        asEnergy |= record.HasPlentyOf(Unlimited);
        var brought = asEnergy ? PlayerRecord.InsteadOf(60L * MinutesForSurplus, asCoins) : new();
        for (; count > 0; count--)
        {
            var letter = record.WriteLetter(sourceID);
            (letter.addedTicks, letter.minutes) = (GameTimeManager.UtcNow.Ticks + count, asEnergy ? 0 : MinutesForSurplus);
            (letter.energy, letter.coins) = (brought.energy, brought.gold);
            opened.Add(letter);
        }
        ClearOpened(opened);
    }

    /// <summary>Keeps an opened letter to be read again, if it has a text.</summary>
    public static void KeepOpened(PlayerRecord record, PlayerRecord.SurplusData letter)
    {
        if (letter.about == "" && Letters.FindTextID(letter.source ?? "", letter.number) is null) return;
        record.openedLetters.Add(letter);
        ClearOpened(record.openedLetters);
    }

    static void ClearOpened(List<PlayerRecord.SurplusData> opened)
    {
        if (opened.Count > MaxOpenedLetters) opened.RemoveRange(0, opened.Count - MaxOpenedLetters);
    }

    /// <summary>Returns how many lives or tickets would become time if this reward were paid now.</summary>
    public int CountWithoutRoom(PlayerRecord record, GameRewardData reward)
    {
        var held = In(record.rewardedUserAssetData) + CountDue(record);
        var over = Math.Max(0, held + BalanceIn(reward) - GetMax(record)) + SurplusIn(reward);
        return Math.Max(0, over - (Inbox(record) is { } inbox ? Math.Max(0, InboxMax - inbox.Count) : 0));
    }

    /// <summary>Letters are identified by the time at which they came, so several at once get different times.</summary>
    public void PutIntoInbox(PlayerRecord record, string sourceID = "")
    {
        var inbox = Inbox(record) ??= [];
        if (sourceID == "") sourceID = SourceID;
        var letter = record.WriteLetter(sourceID);
        letter.addedTicks = GameTimeManager.UtcNow.Ticks + inbox.Count;
        inbox.Add(letter);
    }
}
