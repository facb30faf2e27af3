namespace Fernwick;

/// What those write who send a life or a ticket.
public static class Letters
{
    const int WordsForBuiltAgain = 3;

    /// Its source is the name of the building; that of any other letter is the title of what it is for.
    public static bool IsFromBuilding(string source) => source.Contains(".name.", StringComparison.Ordinal);

    /// Beside the title or the name stands what the sender writes. Who writes often has several letters, which take turns. None for who sends no
    /// words.
    public static string? FindTextID(string source, int number)
    {
        var texts = StringDataManager.I;
        var first = source.Replace(".title", ".letter").Replace(".name.", ".letter.");
        if (first == source || !texts.ContainsID(first)) return null;
        // Three of each island write, and every second building does.
        if (IsFromBuilding(source)) return number == 0 ? first : $"merge_element.letter_again_{source[^1] / 2 % WordsForBuiltAgain}";
        var count = 1;
        while (texts.ContainsID($"{first}_{count}")) count++;
        return number % count is > 0 and var turn ? $"{first}_{turn}" : first;
    }
}
