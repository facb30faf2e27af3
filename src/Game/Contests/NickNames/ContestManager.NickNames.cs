namespace Fernwick;

/// <summary>The names under which players meet each other.</summary>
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

    /// <summary>Returns a name of another player, or of an earlier version, without forbidden letters, such as those of tags,
    /// and cut to the allowed length.</summary>
    internal static string MakePlainName(string? name)
    {
        var plain = NickNames.Trim(string.Concat((name ?? "").Where(NickNames.IsAllowed).Take(Constants.nickNameMaxLength)));
        return plain == "" ? "?" : plain;
    }
}
