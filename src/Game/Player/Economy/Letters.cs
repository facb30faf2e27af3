namespace Fernwick;

/// What those write who send a life or a ticket.
public static class Letters
{
    const int WordsForBuiltAgain = 3;

    /// Its source is the name of the building; that of any other letter is the title of what it is for.
    public static bool IsFromBuilding(string source) => source.Contains(".name.", StringComparison.Ordinal);

    /// Visitors say their own words when their wish is granted.
    internal static bool IsFromVisitor(string source) => source.StartsWith("daily_quest.", StringComparison.Ordinal);

    /// What anybody at the fair writes about something that the player has done.
    internal static string FirstAbout(Feat feat) => $"inbox.letter.{feat}".ToLowerInvariant();

    /// So many letters differ, the first one included.
    internal static int CountWords(string first)
    {
        var texts = StringDataManager.I;
        if (!texts.ContainsID(first)) return 0;
        var count = 1;
        while (texts.ContainsID($"{first}_{count}")) count++;
        return count;
    }

    internal static string FindTurn(string first, int number) => number % CountWords(first) is > 0 and var turn ? $"{first}_{turn}" : first;

    /// Of what it is for.
    internal static string FirstFrom(string source) => source.Replace(".title", ".letter").Replace(".name.", ".letter.");

    /// Beside the title or the name stands what the sender writes. Who writes often has several letters, which take turns. None for who sends no
    /// words.
    public static string? FindTextID(string source, int number)
    {
        var first = FirstFrom(source);
        if (first == source || !StringDataManager.I.ContainsID(first)) return null;
        // Three of each island write, and every second building does.
        return !IsFromBuilding(source) ? FindTurn(first, number)
            : number == 0 ? first : $"merge_element.letter_again_{source[^1] / 2 % WordsForBuiltAgain}";
    }
}
