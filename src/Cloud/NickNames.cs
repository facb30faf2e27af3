namespace Fernwick;

/// What a name may be: for the game that asks for it, and for the server that shows it to everybody.
public static class NickNames
{
    /// Letters of all languages that the game speaks, digits, and blanks between them.
    public static bool IsPlain(string name) => name.Trim(' ') == name && name.All(IsLetter);

    public static bool IsLetter(char c) => char.IsAsciiLetterOrDigit(c) || c == ' '
        || char.IsLetter(c) && c is (>= 'À' and <= 'ɏ') or (>= 'ぁ' and <= 'ヿ') or (>= '一' and <= '鿿') or (>= '가' and <= '힣');
}
