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
    [MemberData(nameof(LanguageTests.Languages), MemberType = typeof(LanguageTests))]
    public void Proposed_nicknames_are_valid_in_each_language(LanguageID language)
    {
        StringDataManager.Init(language);
        Assert.All(Enumerable.Range(0, 500), static player =>
            Assert.Equal(NickNameValidationResult.Success, ContestManager.ValidateInputField(Names.ReadyFor($"player {player}"))));
    }

    [Fact]
    public void Invented_players_have_valid_nicknames() =>
        Assert.All(DataManager.I.GetMultiPlayFakeUserDataList(), static row =>
            Assert.Equal(NickNameValidationResult.Success, ContestManager.ValidateInputField(row.nickName)));
}
