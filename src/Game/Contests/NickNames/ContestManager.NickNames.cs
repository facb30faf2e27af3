namespace Fernwick;

/// The names under which players meet each other.
public sealed partial class ContestManager
{
    static ConstData Constants => ConstDataManager.I.Data;

    public static NickNameValidationResult ValidateInputField(string inputText)
    {
        if (inputText.Length < Math.Max(1, Constants.nickNameMinLength) || inputText.Length > Constants.nickNameMaxLength)
            return NickNameValidationResult.InvalidLength;
        if (!NickNames.IsPlain(inputText)) return NickNameValidationResult.NotSupportedChar;
        if (DataManager.I.GetAllBadWordDataList() is not { Count: > 0 } badWords) return NickNameValidationResult.Etc;
        return new BadWords(badWords.Select(static row => (row.word, row.isWhole))).AreIn(inputText)
            ? NickNameValidationResult.InvalidName : NickNameValidationResult.Success;
    }

    /// A name that somebody else has sent, as a nickname could be: without tags, and not longer.
    internal static string MakePlainName(string? name)
    {
        var plain = string.Concat((name ?? "").Where(NickNames.IsLetter).Take(Constants.nickNameMaxLength)).Trim();
        return plain == "" ? "?" : plain;
    }
}
