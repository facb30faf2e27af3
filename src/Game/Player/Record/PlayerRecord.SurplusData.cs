namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// A life or a ticket in the inbox, named by the time at which it came.
    public class SurplusData
    {
        [Field(0)] public string? source;
        [Field(1)] public long addedTicks;

        /// What it has brought: minutes without limit, energy, or coins, where there was no room or no use for a life.
        [Field(2)] public int minutes;
        [Field(3)] public int energy;
        [Field(4)] public int coins;

        /// So many had come from the same sender before: a story goes on from one letter to the next.
        [Field(5)] public int number;

        [Field(6)] public int lives;
        [Field(7)] public int tickets;

        /// The text that tells of something the player has done, in place of the sender's own words, and who was beaten.
        [Field(8)] public string about = "";
        [Field(9)] public string rival = "";
    }

    /// Only their words are left: what was in them has been paid.
    [Field(2115)] public List<SurplusData> openedLetters = [];

    /// Who has written, and how often.
    [Field(2281)] public List<SenderData> senders = [];

    public sealed class SenderData
    {
        [Field(1)] public string source = "";
        [Field(2)] public int letters;
    }

    /// Whoever lives in a building writes once, and again when it is built once more. Of the others, older saves know only what still lies there.
    public int CountLettersFrom(string source) => Letters.IsFromBuilding(source) ? IsBuildingAgain ? 1 : 0
        : Math.Max(senders.Find(one => one.source == source)?.letters ?? 0,
            openedLetters.Concat(FareInLetters.Inbox(this) ?? []).Count(letter => letter.source == source && letter.about == ""));

    /// One more is on its way. Answers its number.
    internal int NumberLetter(string source)
    {
        var number = CountLettersFrom(source);
        if (Letters.IsFromBuilding(source)) return number;
        if (senders.Find(one => one.source == source) is not { } sender) senders.Add(sender = new() { source = source });
        sender.letters = number + 1;
        return number;
    }
}
