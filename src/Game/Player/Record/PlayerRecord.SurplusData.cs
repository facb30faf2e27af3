namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// <summary>A letter in the inbox, with a life or a ticket. It is identified by the time at which it came.</summary>
    public class SurplusData
    {
        [Field(0)] public string? source;
        [Field(1)] public long addedTicks;

        /// <summary>Content that replaced the life if there was no room or no use for one:
        /// minutes in which levels cost nothing, energy, or coins.</summary>
        [Field(2)] public int minutes;
        [Field(3)] public int energy;
        [Field(4)] public int coins;

        /// <summary>Number of earlier letters from this sender. It chooses the part of the sender's story that this letter tells.</summary>
        [Field(5)] public int number;

        [Field(6)] public int lives;
        [Field(7)] public int tickets;

        /// <summary>`about`: ID of a text about a feat of the player, which replaces the sender's own text.
        /// `rival`: name of the beaten rival.</summary>
        [Field(8)] public string about = "";
        [Field(9)] public string rival = "";
    }

    /// <summary>Letters that were opened: only their texts are left.</summary>
    [Field(2115)] public List<SurplusData> openedLetters = [];

    /// <summary>Number of letters that each sender has written.</summary>
    [Field(2281)] public List<SenderData> senders = [];

    public sealed class SenderData
    {
        [Field(1)] public string source = "";
        [Field(2)] public int letters;
    }

    /// <summary>Returns how many letters this sender has written. For a building, this is 1 while an island is built again, otherwise 0. Older saves
    /// lack the numbers, so letters that are still there are counted, too.</summary>
    public int CountLettersFrom(string source) => Letters.IsFromBuilding(source) ? IsBuildingAgain ? 1 : 0
        : Math.Max(senders.Find(one => one.source == source)?.letters ?? 0,
            openedLetters.Concat(FareInLetters.Inbox(this) ?? []).Count(letter => letter.source == source && letter.about == ""));

    /// <summary>Counts a new letter, and returns its number.</summary>
    internal int NumberLetter(string source)
    {
        var number = CountLettersFrom(source);
        if (Letters.IsFromBuilding(source)) return number;
        if (senders.Find(one => one.source == source) is not { } sender) senders.Add(sender = new() { source = source });
        sender.letters = number + 1;
        return number;
    }
}
