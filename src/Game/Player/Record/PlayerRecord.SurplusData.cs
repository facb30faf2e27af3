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
    public int NumberLetter(string source)
    {
        var number = CountLettersFrom(source);
        if (Letters.IsFromBuilding(source)) return number;
        if (senders.Find(one => one.source == source) is not { } sender) senders.Add(sender = new() { source = source });
        sender.letters = number + 1;
        return number;
    }

    // ---- what the player has done

    /// Nobody has written about it yet. Of each kind the last one is news.
    [Field(2296)] public List<FeatData> feats = [];

    public sealed class FeatData
    {
        [Field(1)] public Feat kind;
        [Field(2)] public string rival = "";
        [Field(3)] public long ticks;
    }

    /// Later it is no news any more.
    const int DaysOfNews = 7;

    public void NoteFeat(Feat kind, string rival = "")
    {
        feats.RemoveAll(feat => feat.kind == kind);
        feats.Add(new() { kind = kind, rival = rival, ticks = GameTimeManager.UtcNow.Ticks });
    }

    /// Who has something new to say says it: first about what the player has just done, then their own story, and only then anything twice.
    internal SurplusData WriteLetter(string source)
    {
        var letter = new SurplusData { source = source };
        if (Letters.MayTellOfFeats(source) && FindNews() is { } feat && IsNewerThanOwnWords(source, feat))
        {
            (letter.about, letter.rival) = (Letters.FindTurn(Letters.FirstAbout(feat.kind), CountAbout(feat)), feat.rival);
            NumberLetter(Letters.FirstAbout(feat.kind));
            feats.Remove(feat);
            return letter;
        }
        letter.number = NumberLetter(source);
        return letter;
    }

    /// Of the kind that was told least.
    FeatData? FindNews() => feats.Where(static feat => feat.ticks > GameTimeManager.UtcNow.AddDays(-DaysOfNews).Ticks).MinBy(CountAbout);

    int CountAbout(FeatData feat) => senders.Find(one => one.source == Letters.FirstAbout(feat.kind))?.letters ?? 0;

    /// Whoever writes for the first time introduces themselves.
    bool IsNewerThanOwnWords(string source, FeatData feat)
    {
        var written = CountLettersFrom(source);
        return written >= Letters.CountOwnWords(source) || written > 0 && CountAbout(feat) < Letters.CountWords(Letters.FirstAbout(feat.kind));
    }
}

/// What letters speak of.
public enum Feat { None, Race, League, Arena, Building, Picture }
