namespace Fernwick;

/// <summary>Something that the player has achieved, for letters to write about.</summary>
public enum Feat { None, Race, League, Arena, Building, Picture }

public sealed partial class PlayerRecord
{
    /// <summary>Days after a feat in which letters can still tell of it.</summary>
    const int DaysOfNews = 7;

    /// <summary>The latest feat of each kind, until a letter has told of it.</summary>
    [Field(2296)] public List<FeatData> feats = [];

    public sealed class FeatData
    {
        [Field(1)] public Feat kind;
        [Field(2)] public string rival = "";
        [Field(3)] public long ticks;
    }

    public void NoteFeat(Feat kind, string rival = "")
    {
        feats.RemoveAll(feat => feat.kind == kind);
        feats.Add(new() { kind = kind, rival = rival, ticks = GameTimeManager.UtcNow.Ticks });
    }

    /// <summary>Writes a letter: about a new feat of the player, or else the next part of the sender's own story.
    /// No text comes twice while a new one is left.</summary>
    internal SurplusData WriteLetter(string source)
    {
        if (!Letters.MayTellOfFeats(source) || FindNews() is not { } feat || !IsNewerThanOwnWords(source, feat))
            return new() { source = source, number = NumberLetter(source) };
        feats.Remove(feat);
        var first = Letters.FirstAbout(feat.kind);
        return new() { source = source, about = Letters.FindTurn(first, NumberLetter(first)), rival = feat.rival };
    }

    /// <summary>Returns the recent feat of the kind that the fewest letters were about, or null if there is none.</summary>
    FeatData? FindNews() => feats.Where(static feat => feat.ticks > GameTimeManager.UtcNow.AddDays(-DaysOfNews).Ticks).MinBy(CountAbout);

    int CountAbout(FeatData feat) => CountLettersFrom(Letters.FirstAbout(feat.kind));

    /// <summary>Returns whether the letter is about the feat, and not the next part of the sender's own story.
    /// Senders with a story begin it before they write about feats.</summary>
    bool IsNewerThanOwnWords(string source, FeatData feat)
    {
        var written = CountLettersFrom(source);
        return written >= Letters.CountOwnTexts(source) || written > 0 && CountAbout(feat) < Letters.CountTexts(Letters.FirstAbout(feat.kind));
    }
}
