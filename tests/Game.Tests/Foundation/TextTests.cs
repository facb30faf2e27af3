using Fernwick;

namespace Game.Tests;

public sealed class TextTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory().FullName;

    public TextTests()
    {
        File.WriteAllText(Path.Combine(_folder, "English.json"),
            """{ "a": { "a.yes": " Yes ", "a.no": "No", "a.blank": " " }, "b": { "b.x": "x" } }""");
        File.WriteAllText(Path.Combine(_folder, "German.json"), """{ "a": { "a.yes": "Ja" } }""");
    }

    public void Dispose() => Patience.Delete(_folder);

    [Theory]
    [InlineData(LanguageID.English, "a.yes", "Yes")]
    [InlineData(LanguageID.English, " a.no ", "No")]
    [InlineData(LanguageID.German, "a.yes", "Ja")]
    [InlineData(LanguageID.German, "a.no", "No")]       // not translated yet
    [InlineData(LanguageID.French, "a.yes", "Yes")]     // no file yet
    [InlineData(LanguageID.English, "a.blank", "<color=magenta>Empty String:a.blank</color>")]
    [InlineData(LanguageID.German, "c ", "<color=magenta>NO ID:c</color>")]
    public void Every_text_ID_gives_a_text_to_show(LanguageID language, string id, string text) =>
        Assert.Equal(text, new StringDataManager(language, _folder).GetString(id));

    [Fact]
    public void A_damaged_language_is_reported_and_shown_in_English()
    {
        using var errors = new Errors();
        File.WriteAllText(Path.Combine(_folder, "German.json"), """{ "a": { "a.yes": "J""");
        Assert.Equal("Yes", new StringDataManager(LanguageID.German, _folder).GetString("a.yes"));
        Assert.Contains("German.json:1:", Assert.Single(errors.Messages));
    }

    [Fact]
    public void A_language_can_be_changed()
    {
        var texts = new StringDataManager(LanguageID.German, _folder);
        texts.Load(LanguageID.English);
        Assert.Equal(("Yes", LanguageID.English), (texts.GetString("a.yes"), texts.LanguageID));
        texts.Load(LanguageID.German);
        Assert.Equal(["a.yes", "a.no", "a.blank"], texts.GetDictionary("a")!.Keys);
        Assert.Null(texts.GetDictionary("c"));
    }
}
