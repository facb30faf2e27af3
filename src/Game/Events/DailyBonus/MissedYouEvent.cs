namespace Fernwick;

/// <summary>Sends letters from visitors to players who come back after some days.</summary>
public sealed class MissedYouEvent : AFairEvent
{
    static readonly string[] _senders = ["missed_you.lamplighter.title", "missed_you.baker.title", "missed_you.cashier.title"];

    const int Letters = 2;

    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (moment is EndedLevel || !record.IsOpenContents(ContentsOpenType.DailyBonus) || record.lastLobbyUpdateTicks <= 0) return;
        // If the clock was ahead, the last bonus can be later than the last visit. Letters for the days up to that bonus have come already.
        var lastDay = Math.Max(Calendar.LocalDayOf(GameTimeManager.At(record.lastLobbyUpdateTicks)), record.lastDailyBonusDay);
        var daysAway = Calendar.LocalDayOf(moment.Now) - lastDay;
        var letters = record.FareInLetters;
        if (daysAway < DailyHello.LongAway || HasLetter(record)) return;
        foreach (var sender in _senders.OrderBy(record.CountLettersFrom).Take(Letters).ToArray())
            if (!letters.IsInboxFull(record)) letters.PutIntoInbox(record, sender);
    }

    /// <summary>True if a letter from a visitor who has missed the player came today, and is still unopened.</summary>
    public static bool HasLetter(PlayerRecord record) => record.FareInLetters.Inbox(record)?.Exists(static letter =>
        _senders.Contains(letter.source) && Calendar.LocalDayOf(GameTimeManager.At(letter.addedTicks)) == Calendar.Today) is true;
}
