namespace Fernwick;

/// What those write who send a life or a ticket.
public static class Letters
{
    const int WordsForBuiltAgain = 3;

    /// Its source is the name of the building; that of any other letter is the title of what it is for.
    public static bool IsFromBuilding(string source) => source.Contains(".name.", StringComparison.Ordinal);

    /// Whoever was granted a wish says thanks for that; whoever has missed the player, or moves into a building, writes of nothing else either.
    internal static bool MayTellOfFeats(string source) => !IsFromBuilding(source)
        && !source.StartsWith("daily_quest.", StringComparison.Ordinal) && !source.StartsWith("missed_you.", StringComparison.Ordinal);

    /// What anybody at the fair writes about something that the player has done.
    internal static string FirstAbout(Feat feat) => $"inbox.letter.{feat}".ToLowerInvariant();

    /// So many letters differ, the first one included.
    internal static int CountWords(string first)
    {
        var count = 1;
        while (StringDataManager.I.ContainsID($"{first}_{count}")) count++;
        return count;
    }

    internal static string FindTurn(string first, int number) => number % CountWords(first) is > 0 and var turn ? $"{first}_{turn}" : first;

    /// None for who sends no words.
    static string? FindFirst(string source) => source.Replace(".title", ".letter").Replace(".name.", ".letter.") is var first && first != source
        && StringDataManager.I.ContainsID(first) ? first : null;

    internal static int CountOwnWords(string source) => FindFirst(source) is { } first ? CountWords(first) : 0;

    /// Beside the title or the name stands what the sender writes. Who writes often has several letters, which take turns.
    public static string? FindTextID(string source, int number)
    {
        if (FindFirst(source) is not { } first) return null;
        // Three of each island write, and every second building does.
        return !IsFromBuilding(source) ? FindTurn(first, number)
            : number == 0 ? first : $"merge_element.letter_again_{source[^1] / 2 % WordsForBuiltAgain}";
    }
}
