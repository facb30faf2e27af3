namespace Fernwick;

/// What players may be called: letters of all languages that the game speaks, digits, and blanks between them.
public static class Nicknames
{
    public static bool IsWritable(string name) => name != "" && name.Trim(' ') == name && name.All(IsWritable);

    public static bool IsWritable(char c) => char.IsAsciiLetterOrDigit(c) || c == ' '
        || char.IsLetter(c) && c is (>= 'À' and <= 'ɏ') or (>= 'ぁ' and <= 'ヿ') or (>= '一' and <= '鿿') or (>= '가' and <= '힣');
}
