using System.Text.Json;

namespace Fernwick;

/// <summary>Uses the table of bad words that the game ships.</summary>
public class BadWordsTests
{
    static readonly BadWords _words = new(Read("BadWordData").EnumerateArray().Select(static row =>
        (row.GetProperty("word").GetString()!, row.TryGetProperty("isWhole", out _))));

    static JsonElement Read(string table) =>
        JsonDocument.Parse(typeof(CloudServer.LeagueRules).Assembly.GetManifestResourceStream(table)!).RootElement;

    [Fact]
    public void Bad_words_are_found_however_they_are_written()
    {
        string[] names = ["fuck", "FÜCK", "phuck", "Fvck", "F u c k", "Fuuckk", "N1gger", "s1ut", "Ärschløch", "Mißgeburt", "Cunt99", "Encülé",
            "n丨gger", "FŰČK", "Śhıt", "BİTCH", "fu9ck", "f0ck", "phuk", "nlgger", "hitIer", "asshoIe", "sIut", "Nazl", "F凵CK",
            "NAZI", "mIerda", "Super-Fag", "씨발", "시1발", "개새끼", "クソ", "ファーック", "死ね"];
        Assert.All(names, static name => Assert.True(_words.AreIn(name), name));
    }

    [Fact]
    public void Innocent_names_contain_no_bad_words()
    {
        string[] names = ["Therapist", "Grape 7", "Scunthorpe", "Nigeria", "Sophia", "Vera", "Heli", "Ümit", "Ralph 4", "Ali", "Will", "Lisa", "Essex",
            "Vlado", "Whittier", "Shilton", "Nazlı", "O'Neill", "시발점", "해보지마", "パチンコ", "サラリーマン", "花子",
            .. Read("MultiPlayFakeUserData").EnumerateArray().Select(static row => row.GetProperty("nickName").GetString()!)];
        Assert.DoesNotContain(names, _words.AreIn);
    }
}
