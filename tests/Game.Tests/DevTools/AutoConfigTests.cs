using Fernwick;

namespace Game.Tests;

/// <summary>Starts the game with a configuration, by which it plays by itself.</summary>
public sealed class AutoConfigTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("auto").FullName;

    /// <summary>Levels that have begun, each with its group: "1/12" is level 12 of group 1.</summary>
    readonly List<string> _begun = [];

    public AutoConfigTests()
    {
        Log.Written += Hear;
        // An automatic player that is fast.
        Directory.CreateDirectory(Path.Combine(_folder, "Auto"));
        File.WriteAllText(Path.Combine(_folder, "Auto/InGame_Thinking_3.xml"), "<Node name='quick'><Auto_InGame_Greedy /></Node>");
    }

    public void Dispose()
    {
        Log.Written -= Hear;
        Patience.Delete(_folder);
        File.Delete(AAutoForConfig.GetContinueAutoFilePath());
    }

    void Hear(LogEntry entry)
    {
        if (entry.Category == "AutoPlay" && entry.Message.Split(" begins") is [var level, _]) _begun.Add(level);
    }

    Visitor Play(string type, string settings)
    {
        var file = Path.Combine(_folder, "run.json");
        File.WriteAllText(file, $$"""{ "__type": "{{type}}", {{settings.Replace('\'', '"')}} }""");
        return Start($"-autoconfigpath {file}");
    }

    Visitor Start(string arguments)
    {
        var visitor = new Visitor(_folder, arguments: arguments);
        visitor.World.Resources = visitor.World.Resources.With(_folder);
        return visitor;
    }

    [Theory]
    [InlineData("AC_Single", "'groupID': 1, 'levelID': 3, 'repeat': 3", "1/3 1/3 1/3")]
    [InlineData("AC_Multi", "'repeat': 2, 'subConfigs': [{ 'groupID': 1, 'levelID': 5 }, { 'groupID': 77 }, { 'groupID': 1, 'levelID': 2 }]",
    "1/5 1/5 1/2 1/2")]
    [InlineData("AC_Range_TD_Multi", "'groupID': 1, 'startLevelID': 2, 'endLevelID': 3, 'releaseOption': 3, 'tryDifficultyIDs': [100009, 100008]",
        "1/2 1/2 1/3 1/3")]
    public void Levels_are_played_as_often_as_configured_and_then_the_game_ends(string type, string settings, string levels)
    {
        using var visitor = Play(type, settings);
        visitor.Until(() => visitor.World.App.HasQuit);
        Assert.Equal(levels, string.Join(' ', _begun));
        Assert.False(File.Exists(AAutoForConfig.GetContinueAutoFilePath()));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The levels have their costs and rewards. A run that repeats begins with its first level again.</summary>
    [Theory]
    [InlineData("'endLevel': 2, 'repeat': 2", "1/1 1/2 1/1 1/2")]
    [InlineData("'startLevel': 290, 'endLevel': 291, 'repeat': 1", "1/290 1/291")]
    public void Levels_are_played_in_the_order_of_the_game(string settings, string levels)
    {
        using var visitor = Play("AC_Formal", $"'groupID': 1, {settings}, 'levelTryMax': 1, 'releaseOption': 3");
        visitor.Until(() => visitor.World.App.HasQuit);
        Assert.Equal(levels, string.Join(' ', _begun));
        Assert.Empty(visitor.Errors);
    }

    [Theory]
    [InlineData("AC_Multi", "'repeat': 2, 'subConfigs': [{ 'groupID': 1, 'levelID': 5 }, { 'groupID': 1, 'levelID': 2 }]", 3, "1/2 1/2")]
    [InlineData("AC_Formal", "'groupID': 1, 'endLevel': 2, 'repeat': 2, 'levelTryMax': 1, 'releaseOption': 3", 2, "1/2 1/1 1/2")]
    public void A_killed_run_goes_on_with_the_level_that_was_being_played(string type, string settings, int levelsBefore, string levels)
    {
        using (var visitor = Play(type, settings)) visitor.Until(() => _begun.Count == levelsBefore);
        _begun.Clear();
        using var next = Start("-continueauto true");
        next.Until(() => next.World.App.HasQuit);
        Assert.Equal(levels, string.Join(' ', _begun));
        Assert.Empty(next.Errors);
    }

    [Theory]
    [InlineData("AC_Multi", "'repeat': 1", "No subConfigs")]
    [InlineData("AC_Single", "'groupID': 1, 'levelID': 3, 'releaseOption': 2", "The level 1/3 is excluded by FILEGROUP_EXCEPT_RELEASE.")]
    [InlineData("AC_Single", "'groupID': 1, 'levelID': 9999", "The level 1/9999 can't begin: InvalidLevel")]
    [InlineData("AC_Range_TD_Index", "'groupID': 1, 'startTryDifficultyIndex': 3, 'endTryDifficultyIndex': 2",
        "Invalid level info. LevelGroupID : 1, LevelID : 1, TryDifficultyID : 0, TryDifficultyIndex : 0")]
    public void A_run_that_can_not_go_on_says_why_and_stays_open(string type, string settings, string reason)
    {
        using var visitor = Play(type, settings);
        visitor.Until(static () => Visitor.Popup == PopupID.MsgBox);
        Assert.Contains(visitor.World.Root.FindAll<Text>(false), text => text.Value == reason);
        Assert.False(visitor.World.App.HasQuit);
    }

    [Fact]
    public void A_single_level_can_play_itself_without_a_file()
    {
        using var visitor = Start("-autoplaymode true -playdatasheetid 7 -levelgroup 1 -level 3 -playcount 2");
        var results = 0;
        visitor.Until(() => visitor.World.Find<InGameManager>() is not null);
        visitor.Level.OnResult += _ => results++;
        visitor.Until(() => visitor.World.Find<AAuto_InGame_RepeatPlay>() is { Enabled: false });
        Assert.Equal((3, 2), (visitor.Level.StartInfo.fileLevelID, results));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The game must end by itself: there may be nobody to close it.</summary>
    [Theory]
    [InlineData("-autoconfigpath nowhere.json", "Not found auto config: nowhere.json.")]
    [InlineData("-continueauto true", "Not found auto config: ContinueAuto.json.")]
    [InlineData("-autoplaymode true -playdatasheetid 7 -levelgroup 1 -level 9999", "Not found briefData. Group : 1, Level : 9999")]
    [InlineData("-autoplaymode true -level 12", "A level that plays itself needs")]
    [InlineData("-level 1/9999", "There is no level 1/9999.")]
    [InlineData("-level abc", "'abc' is no level.")]
    [InlineData("-merge 99", "There is no island 99.")]
    [InlineData("-merge x", "'x' is no island.")]
    [InlineData("-sendlogs 1", "There is no server")]
    public void A_run_that_cannot_begin_says_why_and_ends_the_game(string arguments, string reason)
    {
        using var visitor = Start(arguments);
        visitor.Until(() => visitor.World.App.HasQuit);
        Assert.True(visitor.World.App.HasFailed);
        Assert.Contains(visitor.Errors, error => error.StartsWith(reason, StringComparison.Ordinal));
    }

    /// <summary>Some automatic players are made for these groups.</summary>
    [Theory]
    [InlineData(LevelGroup.ElementTest)]
    [InlineData(LevelGroup.Modified)]
    public void Groups_of_test_levels_have_levels_to_play(int group)
    {
        using var visitor = new Visitor();
        visitor.Enter();
        Assert.False(LevelFiles.IsOverAllLevel(group, 1, true));
    }

    [Fact]
    public void An_invalid_configuration_starts_the_game_as_usual()
    {
        using var visitor = Play("System.Object", "'repeat': 1");
        visitor.Until(static () => Visitor.Popup == PopupID.Welcome);
        Assert.StartsWith("Cannot convert to AAutoConfig.", Assert.Single(visitor.Errors));
    }

    /// <summary>Greetings pass quickly, and then the player can look around.</summary>
    [Fact]
    public void The_fast_lobby_argument_leads_into_the_fair_quickly()
    {
        using var visitor = Start("-fastlobby true");
        visitor.Enter();
        visitor.GoTo(70);
        visitor.Wait(0.5f);
        visitor.Until(() => visitor.World.Clock.Scale == 1);
        Assert.Equal(PageID.NewLobby, Visitor.Page);
        // The daily bonus opens if the player does nothing.
        Assert.Contains(Visitor.Popup, (PopupID[])[PopupID.None, PopupID.DailyBonus]);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void The_difficulties_of_a_level_are_listed_from_hard_to_easy()
    {
        using var tables = new RuleWorld();
        tables.With(new ReleaseLevelData { releaseGroup = 1, releaseLevel = 7, fileGroup = 1, fileLevel = 1 })
            .With(new TryDifficultySequenceData { levelGroupID = 1, level = 1, difficultySequenceID = 1 })
            .With(new DifficultySequenceTemplateData { ID = 1, n2 = 14, n1 = 12, p1 = 9, p2 = 8, p3 = 7 });
        var level = LevelNumbers.OfFile(1, 1);
        Assert.Equal(7, level.ReleaseLevel);
        Assert.Equal([(14, -2), (12, -1), (9, 0), (8, 1)], level.FindTryDifficultiesAt(-10000, 1));
        Assert.Equal([(8, 1), (7, 2)], level.FindTryDifficultiesAt(1, 100000));
    }

    [Fact]
    public void Only_changes_in_level_files_count_as_changed_levels()
    {
        using var tables = new RuleWorld();
        tables.With<ReleaseLevelData>();
        string[] files =
            ["content/Levels/1/5.txt", "content/Levels/signs.txt", "content/Levels/2/old/7.txt", "src/Game/1/5.txt", "content/Levels/2/12.txt"];
        var levels = Auto_Modified_Range_TD.ReadLevels(files);
        Assert.Equal([(1, 5), (2, 12)], levels.Select(static level => (level.FileGroup, level.FileLevel)));
    }
}
