namespace Fernwick;

/// <summary>Texts of the letters that bring lives and tickets.</summary>
public static class Letters
{
    const int TextsForBuiltAgain = 3;

    /// <summary>Returns whether a building has sent the letter. Its source is then the ID of the building's name,
    /// otherwise the ID of a title.</summary>
    public static bool IsFromBuilding(string source) => source.Contains(".name.", StringComparison.Ordinal);

    /// <summary>Returns whether this sender may write about a feat of the player. False if the letter has another reason: thanks for a wish, a new
    /// home, or a long absence of the player.</summary>
    internal static bool MayTellOfFeats(string source) => !IsFromBuilding(source)
        && !source.StartsWith("daily_quest.", StringComparison.Ordinal) && !source.StartsWith("missed_you.", StringComparison.Ordinal);

    /// <summary>Returns the ID of the first text about this feat.</summary>
    internal static string FirstAbout(Feat feat) => $"inbox.letter.{feat}".ToLowerInvariant();

    /// <summary>Returns how many texts there are: `first`, `first_1`, `first_2` and so on.</summary>
    internal static int CountTexts(string first)
    {
        var count = 1;
        while (StringDataManager.I.ContainsID($"{first}_{count}")) count++;
        return count;
    }

    /// <summary>Returns the ID of the text for the letter with this number, from 0: the texts take turns.</summary>
    internal static string FindTurn(string first, int number) => number % CountTexts(first) is > 0 and var turn ? $"{first}_{turn}" : first;

    /// <summary>Returns the ID of the sender's first text, or null if this sender writes nothing.</summary>
    static string? FindFirst(string source) => source.Replace(".title", ".letter").Replace(".name.", ".letter.") is var first && first != source
        && StringDataManager.I.ContainsID(first) ? first : null;

    internal static int CountOwnTexts(string source) => FindFirst(source) is { } first ? CountTexts(first) : 0;

    /// <summary>Returns the ID of the letter's text, or null if there is none.
    /// A sender uses one text after the other, and then begins again.</summary>
    public static string? FindTextID(string source, int number)
    {
        if (FindFirst(source) is not { } first) return null;
        // Three buildings of an island write letters. `source` ends with the building's number. Half of that number is different for each
        // of the three, so each has a text of its own.
        return !IsFromBuilding(source) ? FindTurn(first, number)
            : number == 0 ? first : $"merge_element.letter_again_{source[^1] / 2 % TextsForBuiltAgain}";
    }
}
