using Fernwick;

namespace Game.Tests;

public sealed class NickNameTests : IDisposable
{
    readonly RuleWorld _world = new();

    public NickNameTests()
    {
        (_world.Constants.nickNameMinLength, _world.Constants.nickNameMaxLength) = (2, 12);
        DataManager.Init();
    }

    public void Dispose() => _world.Dispose();

    [Theory]
    [InlineData("Sh1t 12", NickNameValidationResult.InvalidName)]
    [InlineData("개새끼", NickNameValidationResult.InvalidName)]
    [InlineData("새끼여우", NickNameValidationResult.Success)]
    [InlineData("マンコ", NickNameValidationResult.InvalidName)]
    [InlineData("マンゴ", NickNameValidationResult.Success)]
    [InlineData("ミニカー", NickNameValidationResult.Success)]
    public void Bad_words_are_refused_but_not_similar_good_ones(string name, NickNameValidationResult result) =>
        Assert.Equal(result, ContestManager.ValidateInputField(name));

    [Theory]
    [InlineData("O’Neill", "O'Neill")]
    [InlineData("Jean-Luc", "Jean-Luc")]
    [InlineData("佐々木 杏奈", "佐々木 杏奈")]
    [InlineData("渡邊", "渡邊")]
    [InlineData("Łukasz Řeğő", "Łukasz Řeğő")]
    [InlineData("민준", "민준")]
    [InlineData("Ｊｕｎ　１２", "Jun 12")]
    [InlineData("ﾏﾘﾓ", "マリモ")]
    [InlineData("Zoe\u0308", "Zoë")]
    public void Usual_names_are_valid_however_a_keyboard_writes_them(string typed, string name)
    {
        Assert.Equal(name, NickNames.MakeUsual(typed));
        Assert.Equal(NickNameValidationResult.Success, ContestManager.ValidateInputField(name));
    }

    [Theory]
    [InlineData("-Anna")]
    [InlineData("Anna '")]
    [InlineData("<b>Anna")]
    [InlineData("Анна")]
    public void Nicknames_with_special_characters_are_refused(string name) =>
        Assert.Equal(NickNameValidationResult.NotSupportedChar, ContestManager.ValidateInputField(name));

    [Fact]
    public void The_fonts_of_the_game_have_all_letters_of_names() =>
        Assert.All(Enumerable.Range(' ', 0xD800 - ' ').Concat(Enumerable.Range(0xE000, 0x2000)).Where(static code => NickNames.IsAllowed((char)code)),
            static code => Assert.True(Text.IsOwn(new((char)code)), $"{(char)code}"));

    [Theory]
    [MemberData(nameof(LanguageTests.Languages), MemberType = typeof(LanguageTests))]
    public void Proposed_nicknames_are_valid_in_each_language(LanguageID language)
    {
        StringDataManager.Init(language);
        Assert.All(Enumerable.Range(0, 2000), static player =>
            Assert.Equal(NickNameValidationResult.Success, ContestManager.ValidateInputField(Names.ReadyFor($"player {player}"))));
    }

    [Fact]
    public void Invented_players_have_valid_nicknames() =>
        Assert.All(DataManager.I.GetMultiPlayFakeUserDataList(), static row =>
            Assert.Equal(NickNameValidationResult.Success, ContestManager.ValidateInputField(row.nickName)));
}
