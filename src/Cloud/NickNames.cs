namespace Fernwick;

/// The letters that names may have, for the game and for the server.
public static class NickNames
{
    /// True if the name has only letters of the game's languages, digits, and blanks between them.
    public static bool IsPlain(string name) => name.Trim(' ') == name && name.All(IsLetter);

    public static bool IsLetter(char c) => char.IsAsciiLetterOrDigit(c) || c == ' '
        || char.IsLetter(c) && c is (>= 'À' and <= 'ɏ') or (>= 'ぁ' and <= 'ヿ') or (>= '一' and <= '鿿') or (>= '가' and <= '힣');
}
