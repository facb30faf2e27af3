namespace Fernwick;

/// Whoever comes back after some days was missed: somebody at the fair has written to them.
public sealed class MissedYouEvent : AFairEvent
{
    static readonly string[] senders = ["missed_you.lamplighter.title", "missed_you.baker.title", "missed_you.cashier.title"];

    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (moment is EndedLevel || !record.IsOpenContents(ContentsOpenType.DailyBonus) || record.lastLobbyUpdateTicks <= 0) return;
        var daysAway = Calendar.LocalDayOf(moment.Now) - Calendar.LocalDayOf(GameTimeManager.At(record.lastLobbyUpdateTicks));
        var letters = record.FareInLetters;
        if (daysAway >= DailyHello.LongAway && !HasLetter(record) && !(letters.Inbox(record)?.Count >= letters.InboxMax))
            letters.PutIntoInbox(record, senders.MinBy(record.CountLettersFrom)!);
    }

    /// Today, and nobody has opened it yet.
    public static bool HasLetter(PlayerRecord record) => record.FareInLetters.Inbox(record)?.Exists(static letter =>
        senders.Contains(letter.source) && Calendar.LocalDayOf(GameTimeManager.At(letter.addedTicks)) == Calendar.Today) is true;
}
