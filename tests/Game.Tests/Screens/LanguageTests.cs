using System.Text.RegularExpressions;
using Fernwick;

namespace Game.Tests;

/// <summary>Checks of every language that the game has.</summary>
public partial class LanguageTests
{
    /// <summary>Size of the smallest texts, in units of the 1080 x 1920 screen.</summary>
    const float SmallestReadable = 21;

    /// <summary>Height of a line with its outline, in parts of the text size.</summary>
    const float OneLine = 1.6f;

    static readonly string _folder = Content.FileOf("Data/StringDataBuildObject");

    static readonly LanguageID[] _languages = [.. Enum.GetValues<LanguageID>().Where(static language => language != LanguageID.None)];

    public static TheoryData<LanguageID> Languages => [.. _languages];

    /// <summary>Texts that a language lacks are shown in English. All others must fit the English text.</summary>
    [Theory]
    [MemberData(nameof(Languages))]
    public void Each_text_has_the_same_values_and_tags_as_in_English_and_known_letters(LanguageID language)
    {
        var english = DataFile.ReadTexts(Path.Combine(_folder, "English.json"));
        var faults = new List<string>();
        foreach (var (category, texts) in DataFile.ReadTexts(Path.Combine(_folder, $"{language}.json")))
        {
            foreach (var (id, text) in texts)
            {
                if (english.GetValueOrDefault(category)?.GetValueOrDefault(id) is not { } original) faults.Add($"{id} is no English text.");
                else if (Marks(original) is var marks && Marks(text) != marks) faults.Add($"{id} needs {marks}: {text}");
                foreach (var letter in text.EnumerateRunes())
                    if (letter.Value > ' ' && !Text.IsOwn(letter))
                        faults.Add($"{id} has '{letter}', which no font of the game has.");
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults.Distinct()));
    }

    /// <summary>Returns the values and tags of a text, sorted. Words that depend on a number differ by language,
    /// but the number must be in them or beside them.</summary>
    static string Marks(string text) => string.Join(' ', Mark().Matches(text).Select(static mark => mark.Result("$1$2")).Order());

    [GeneratedRegex(@"\{(\d)(?::[^}]*#[^}]*)?\}|(<[^>]+>)")]
    private static partial Regex Mark();

    /// <summary>A row has room for two lines and the name of the sender.</summary>
    [Fact]
    public void Every_letter_fits_its_row_in_the_inbox()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        var canvas = AddCanvas(world);
        var texts = Template.Get("UI/Common/InboxRow").Instantiate(world, canvas).Find("texts")!;
        var (words, room) = (texts.Find("words")!.Require<Text>(), texts.Rect!.Size);
        texts.Find("source")!.Require<Text>().Value = "Forest League";
        string[] writers = ["league", "pony_race", "basic_mission", "daily_quest", "merge_element", "inbox"];
        var faults = new List<string>();
        foreach (var language in _languages)
        {
            var categories = DataFile.ReadTexts(Path.Combine(_folder, $"{language}.json"));
            foreach (var (id, text) in writers.SelectMany(category => categories[category]))
            {
                if (!id.Contains(".letter")) continue;
                words.Value = text.Replace("{0}", "Marigold27");
                if (texts.Require<ColumnLayout>().Measure(room.X).Y > room.Y) faults.Add($"{language}, {id}: {text}");
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void No_screen_cuts_its_texts_or_shrinks_them_too_far_in_any_language()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        var canvas = AddCanvas(world);
        var sources = _languages.ToDictionary(static language => language, static language => new StringDataManager(language));

        var faults = new List<string>();
        foreach (var file in Directory.EnumerateFiles(Content.FileOf("UI"), "*.xml", SearchOption.AllDirectories))
        {
            var path = Path.ChangeExtension(Path.GetRelativePath(Content.FileOf(""), file), null);
            // The panels of the fair lie on one another until it places them. Each is looked at by itself.
            if (path.EndsWith("UIManager") || path.EndsWith("NewLobby")) continue;
            world.Set<TextSource>(sources[LanguageID.English].GetString);
            var node = Template.Get(path).Instantiate(world, canvas);
            TabPages.Spread(node);
            var texts = node.FindAll<Text>().FindAll(static text => text.Key != "" && text.Node.Rect is not null);
            if (texts.Count == 0)
            {
                node.Destroy();
                continue;
            }
            var usual = Overlaps(texts, world);
            foreach (var (language, source) in sources)
            {
                world.Set<TextSource>(source.GetString);
                // Setting a key loads its text.
                foreach (var text in texts) text.Key = $"{text.Key}";
                world.Layouts.Update();
                foreach (var text in texts)
                {
                    var (needed, room) = (text.Bounds, text.Node.Rect!.Size + new Vector2(text.Size * text.Style.Outline + 2));
                    // A single line may be higher than its room, as its letters are lower than the line.
                    var where = $"{language}, {path}: '{text.Node.Path}'";
                    if (needed.Width > room.X || needed.Height > Math.Max(room.Y, text.ShownSize * OneLine))
                        faults.Add($"{where} {needed.Size} in {room}: {text.Value}");
                    else if (text.ShownSize < Math.Min(SmallestReadable, text.Size))
                        faults.Add($"{where} shrinks to {text.ShownSize:0}: {text.Value}");
                }
                foreach (var overlap in Overlaps(texts, world).Except(usual)) faults.Add($"{language}, {path}: {overlap} overlap");
            }
            node.Destroy();
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The name stands beside the button that sells the thing, or beside the number of things brought.</summary>
    [Fact]
    public void Every_thing_of_the_islands_has_room_for_its_name_in_any_language()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        DataManager.Init();
        var canvas = AddCanvas(world);
        var title = Template.Get("UI/Screens/Merge/ElementInfo").Instantiate(world, canvas).FindAll<Text>()
            .Find(static text => text.Node.Name == "title")!;
        var things = DataManager.I.GetDatas<MergeElementData>()
            .Where(static row => MergeIDs.CanMergeElementID(row.ID));
        var goals = DataManager.I.GetDatas<EpisodeMergeGoalData>();
        var faults = new List<string>();
        foreach (var language in _languages)
        {
            StringDataManager.Init(language);
            foreach (var name in things.Select(static thing => MergeTitles.GetMergeElementName(0, thing.ID)).Concat(goals.Select(static goal =>
                MergeTitles.GetMergeElementName(goal.episodeID, Global.MergeHost.MergeChains.GetGoalElementID(goal.lockedGoalElementID)))))
            {
                title.Value = name;
                if (title.Bounds.Width > title.Node.Rect!.Size.X + 2) faults.Add($"{language}: {title.Value}");
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The words stand beside two prizes, and in the bubbles of the visitors who ask for the task.</summary>
    [Fact]
    public void Every_task_has_room_for_its_words_in_any_language()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        DataManager.Init();
        var canvas = AddCanvas(world);
        var stop = Template.Get("UI/Screens/Popup/BasicMission/Stop").Instantiate(world, canvas);
        var (words, reward) = (stop.Find("desc")!.Require<Text>(), stop.Find("reward")!);
        var voice = Template.Get("UI/Screens/Popup/BasicMission/Voice").Instantiate(world, canvas).Find<Text>()!;
        var parade = Template.Get("UI/Screens/Popup/NeverEndingParade").Instantiate(world, canvas).Find("timeInfo/desc/words")!.Require<Text>();
        var faults = new List<string>();
        foreach (var language in _languages)
        {
            StringDataManager.Init(language);
            foreach (var row in DataManager.I.GetDatas<BasicMissionSequenceData>())
            {
                stop.Require<UIBasicMissionStop>().SetInfo(1, DataManager.I.GetMissionData(row.missionID)!, row, 1, isDone: false);
                if (Overlap(words.WorldBounds, reward.Rect!.WorldBox) || words.ShownSize < words.Size) faults.Add($"{language}: {words.Value}");
            }
            foreach (var row in DataManager.I.GetAllBasicMissionDataList()) Say(voice, row.rewardDescriptionID);
            foreach (var row in DataManager.I.GetDatas<MissionTypeData>()) Say(parade, row.paradeWordsID);

            void Say(Text text, string key)
            {
                text.Key = key;
                if (text.ShownSize < text.Size) faults.Add($"{language}: {text.Value}");
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults.Distinct()));
    }

    static Node AddCanvas(World world)
    {
        world.Screen.Size = new(1080, 1920);
        var canvas = new Node(world, "canvas");
        canvas.Add<Canvas>();
        return canvas;
    }

    /// <summary>Returns the texts that lie on one another. Some always do, as only one of them is ever shown.</summary>
    static HashSet<string> Overlaps(List<Text> texts, World world)
    {
        world.Layouts.Update();
        var found = new HashSet<string>();
        for (var i = 0; i < texts.Count; i++)
        {
            for (var j = 0; j < i; j++)
                if (Overlap(texts[i].WorldBounds.Expand(-4), texts[j].WorldBounds)) found.Add($"'{texts[i].Node.Path}' and '{texts[j].Node.Path}'");
        }
        return found;
    }

    static bool Overlap(Box a, Box b) => a.Min.X < b.Max.X && b.Min.X < a.Max.X && a.Min.Y < b.Max.Y && b.Min.Y < a.Max.Y;

    [Theory]
    [InlineData(LanguageID.English, 1, "1 level of 1,500")]
    [InlineData(LanguageID.English, 0, "0 levels of 1,500")]
    [InlineData(LanguageID.French, 0, "0 level of 1\u00A0500")]
    [InlineData(LanguageID.German, 2, "2 levels of 1.500")]
    public void Numbers_are_written_and_counted_as_the_language_has_it(LanguageID language, int count, string text) =>
        Assert.Equal(text, string.Format(new LanguageFormat(language), "{0} {0:level|levels} of {1:#,0}", count, 1500));

    [Theory]
    [InlineData(1, "once")]
    [InlineData(2, "twice")]
    [InlineData(12, "12 times")]
    public void Texts_can_have_words_of_their_own_for_once_and_twice(int count, string text) =>
        Assert.Equal(text, string.Format(new LanguageFormat(LanguageID.English), "{0:once|twice|# times}", count));
}
