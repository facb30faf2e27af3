using System.Text.RegularExpressions;
using Fernwick;

namespace Game.Tests;

public partial class TreeTests
{
    /// Notes what it is told, and waits if it should.
    public sealed class Step : ATreeTask
    {
        internal static List<string> Story => World.Current.GetOrMake<List<string>>();

        string _name = "";
        bool _waits = false, _fails = false;

        protected override void OnStart()
        {
            Story.Add(_name);
            Tree.Note(_name, () => Story.Add($"-{_name}"));
            Status = _waits ? TreeStatus.Running : _fails ? TreeStatus.Failure : TreeStatus.Success;
        }

        protected override void OnEnd() => Story.Add($"{_name}.");
    }

    [Theory]
    [InlineData("<Step name='a' /><Step name='b' />", "a a. b b. -b -a", TreeStatus.Success)]
    [InlineData("<Step name='a' fails='true' /><Step name='b' />", "a a. -a", TreeStatus.Failure)]
    [InlineData("<Selector><Step name='a' fails='true' /><Step name='b' /><Step name='c' /></Selector>", "a a. b b. -b -a", TreeStatus.Success)]
    [InlineData("<FirstOf><Step name='a' waits='true' /><Step name='b' /></FirstOf><Step name='c' />", "a b b. a. c c. -c -b -a", TreeStatus.Success)]
    [InlineData("<Step name='a' /><Step name='b' waits='true' />", "a a. b | b. -b -a", TreeStatus.Failure)]
    public void A_tree_gives_back_whatever_it_has_changed(string steps, string story, TreeStatus result)
    {
        using var stage = new Stage();
        stage.Write("tree", $"<Node><BehaviorTree>{steps}</BehaviorTree></Node>");
        var tree = Template.Get("tree").Instantiate(stage.World).Require<BehaviorTree>();
        tree.Begin();
        if (tree.Status == TreeStatus.Running)
        {
            Step.Story.Add("|");
            tree.Node.Destroy();
            stage.World.Step(0.1f);
        }
        Assert.Equal((story, result), (string.Join(' ', Step.Story), tree.Status));
    }

    [Fact]
    public void Every_lesson_has_its_tree_and_its_texts()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        var texts = new StringDataManager(StringDataManager.DEFAULT_LANGUAGE_ID);
        foreach (var lesson in DataManager.Init().GetDatas<TutorialData>(DataManager.Key.TutorialData))
            Assert.True(Template.Get(lesson.behaviorTreePath).Model.Get<BehaviorTree>() is not null, $"{lesson.ID}: {lesson.behaviorTreePath}");
        foreach (var file in Directory.EnumerateFiles(Content.FileOf("Tutorial/Tree")))
            foreach (Match match in TextKey().Matches(File.ReadAllText(file))) Assert.True(texts.ContainsID(match.Value), $"{file}: {match.Value}");
    }

    [Fact]
    public void Every_blocker_is_told_of_where_it_first_comes()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        var (tables, seen, faults) = (DataManager.Init(), new HashSet<int>(), new List<string>());
        LevelLoader.Initialize();
        Patience.Until(static () => LevelLoader.IsLoaded);
        foreach (var level in tables.GetDatas<ReleaseLevelData>(DataManager.Key.ReleaseLevelData).OrderBy(static level => level.releaseLevel))
        {
            var data = LevelLoader.LoadBuildExceptBriefData(level.fileGroup, level.fileLevel)!;
            var lesson = tables.FindTutorialData(LevelIDType.Release, level.releaseGroup, level.releaseLevel, TutorialConditionType.InGamePlayStart);
            seen.UnionWith(lesson?.highlightElementIDList ?? []);
            foreach (var cell in data.boardData!.cellDataList.Concat(data.boardCover2Data?.cellDataList ?? []))
                foreach (var id in new[] { cell.baseElementID, cell.coverElementID })
                    if (ElementIDs.IsBlockerID(id) && seen.Add(id))
                        faults.Add($"{ElementResManager.GetElementResource(id)?.ElementName} in level {level.releaseLevel}");
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [GeneratedRegex(@"(?<=(contentsID|text)="")[a-z][\w.]+")]
    private static partial Regex TextKey();
}
