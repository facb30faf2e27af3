namespace Fernwick;

/// Something that the player has done, and of which letters speak.
public enum Feat { None, Race, League, Arena, Building, Picture }

public sealed partial class PlayerRecord
{
    /// Later it is no news any more.
    const int DaysOfNews = 7;

    /// Nobody has written about it yet. Of each kind the last one is news.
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

    /// Who has something new to say says it: first about what the player has just done, then their own story, and only then anything twice.
    internal SurplusData WriteLetter(string source)
    {
        if (!Letters.MayTellOfFeats(source) || FindNews() is not { } feat || !IsNewerThanOwnWords(source, feat))
            return new() { source = source, number = NumberLetter(source) };
        feats.Remove(feat);
        var first = Letters.FirstAbout(feat.kind);
        return new() { source = source, about = Letters.FindTurn(first, NumberLetter(first)), rival = feat.rival };
    }

    /// Of the kind that was told least.
    FeatData? FindNews() => feats.Where(static feat => feat.ticks > GameTimeManager.UtcNow.AddDays(-DaysOfNews).Ticks).MinBy(CountAbout);

    int CountAbout(FeatData feat) => CountLettersFrom(Letters.FirstAbout(feat.kind));

    /// Whoever writes for the first time introduces themselves.
    bool IsNewerThanOwnWords(string source, FeatData feat)
    {
        var written = CountLettersFrom(source);
        return written >= Letters.CountOwnWords(source) || written > 0 && CountAbout(feat) < Letters.CountWords(Letters.FirstAbout(feat.kind));
    }
}
