using Fernwick;

namespace Game.Tests;

public sealed class NickNameTests : IDisposable
{
    readonly RuleWorld world = new();

    public NickNameTests()
    {
        (world.Constants.nickNameMinLength, world.Constants.nickNameMaxLength) = (2, 12);
        DataManager.Init();
    }

    public void Dispose() => world.Dispose();

    [Theory]
    [InlineData("Sh1t 12", NickNameValidationResult.InvalidName)]
    [InlineData("개새끼", NickNameValidationResult.InvalidName)]
    [InlineData("새끼여우", NickNameValidationResult.Success)]
    [InlineData("マンコ", NickNameValidationResult.InvalidName)]
    [InlineData("マンゴ", NickNameValidationResult.Success)]
    [InlineData("ミニカー", NickNameValidationResult.Success)]
    public void Bad_words_of_a_language_leave_its_good_ones_alone(string name, NickNameValidationResult result) =>
        Assert.Equal(result, ContestManager.ValidateInputField(name));

    [Theory]
    [MemberData(nameof(LanguageTests.Languages), MemberType = typeof(LanguageTests))]
    public void A_name_is_ready_for_everybody_in_each_language(LanguageID language)
    {
        StringDataManager.Init(language);
        Assert.All(Enumerable.Range(0, 500), static player =>
            Assert.Equal(NickNameValidationResult.Success, ContestManager.ValidateInputField(Names.ReadyFor($"player {player}"))));
    }

    [Fact]
    public void The_invented_players_have_names_that_anybody_could_have() =>
        Assert.All(DataManager.I.GetMultiPlayFakeUserDataList(), static row =>
            Assert.Equal(NickNameValidationResult.Success, ContestManager.ValidateInputField(row.nickName)));
}
