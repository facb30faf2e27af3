using System.Text.RegularExpressions;
using Fernwick;

namespace Game.Tests;

public partial class TreeTests
{
    /// <summary>A step that logs its callbacks, and can wait or fail.</summary>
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
    public void Steps_are_undone_in_reverse_order_when_their_tree_ends(string steps, string story, TreeStatus result)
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
    public void A_replaced_tree_undoes_its_steps_before_the_next_one_begins()
    {
        using var stage = new Stage();
        stage.Write("one", "<Node><BehaviorTree><Step name='a' waits='true' /></BehaviorTree></Node>");
        stage.Write("other", "<Node><BehaviorTree><Step name='b' /></BehaviorTree></Node>");
        var lessons = new Node(stage.World, "lessons").Add<BehaviorTreeManager>();
        lessons.Run("one", "", null, static () => Step.Story.Add("never"));
        stage.Wait(0.1f);
        lessons.Run("other", "", null, static () => Step.Story.Add("over"));
        stage.Wait(0.5f);
        Assert.Equal("a a. -a b b. -b over", string.Join(' ', Step.Story));
        Assert.False(lessons.IsRunning);
    }

    [Theory]
    [InlineData("<IterateIntList intList='3, 7, 9' storeCurrValue='$n'><Step name='x' /><Odd number='$n' /></IterateIntList>", 3)]
    [InlineData("<IterateIntList intList='3, 8, 9' storeCurrValue='$n'><Step name='x' /><Odd number='$n' /></IterateIntList>", 2)]
    [InlineData("<IterateIntList intList='3, 8, 9' storeCurrValue='$n' endOnFailure='false'>"
        + "<Step name='x' /><Odd number='$n' /></IterateIntList>", 3)]
    public void Steps_run_for_each_number_of_a_list_until_one_fails(string steps, int rounds)
    {
        using var stage = new Stage();
        Run(stage, steps);
        Assert.Equal(rounds, Step.Story.Count(static word => word == "x"));
    }

    public sealed class Odd : ATreeTask
    {
        SharedValue<int> _number = 0;

        protected override void OnStart()
        {
            if (_number.Get(Tree) % 2 == 0) Status = TreeStatus.Failure;
        }
    }

    static BehaviorTree Run(Stage stage, string steps)
    {
        stage.Write("tree", $"<Node><BehaviorTree>{steps}</BehaviorTree></Node>");
        var tree = Template.Get("tree").Instantiate(stage.World).Require<BehaviorTree>();
        tree.Begin();
        return tree;
    }

    /// <summary>A button between two others in a row is lifted above the dark, and comes back as it was.</summary>
    [Fact]
    public void A_node_lifted_above_the_dark_returns_to_its_place()
    {
        using var stage = new Stage();
        stage.Write("row", """
            <Node rect="center 900 120"><RowLayout />
              <Node name="a" rect="center 200 100"><Image /></Node>
              <Node name="b" tag="B" rect="stretch 300 0 300 0"><Image /></Node>
              <Node name="c" rect="center 200 100"><Image /></Node></Node>
            """);
        var row = Template.Get("row").Instantiate(stage.World, UIManager.I.Canvas.Node);
        stage.Wait(0.1f);
        var (node, before, neighbour) = (row.Child("b")!, row.Child("b")!.Rect!.WorldBox, row.Child("c")!.Rect!.WorldBox);
        var tree = Run(stage,
            "<ShowHighlightUIObject objectTransform='B' /><ShowUIObject path='row' objectID='more' pivotTransform='B' /><WaitTouch />");
        stage.Wait(0.1f);
        Assert.Equal(stage.World.FindTag(TutorialTags.TutorialParent), node.Parent);
        AssertSame(before, node.Rect!.WorldBox);
        AssertSame(neighbour, row.Child("c")!.Rect!.WorldBox);
        Assert.Equal(2, stage.World.FindAllWithTag("B").Count);
        tree.Stop();
        stage.Wait(0.1f);
        Assert.Equal((row, 1), (node.Parent, node.Index));
        AssertSame(before, node.Rect.WorldBox);
        Assert.Single(stage.World.FindAllWithTag("B"));

        static void AssertSame(Box expected, Box actual)
        {
            Assert.Equal(expected.X, actual.X, 0.1f);
            Assert.Equal(expected.Y, actual.Y, 0.1f);
            Assert.Equal(expected.Width, actual.Width, 0.1f);
        }
    }

    /// <summary>The light lies around points, with room on each side, or has a place and a size of its own.</summary>
    [Theory]
    [InlineData("option='Positions' posList='-100 0, 100 50' padding='0'", 200, 50, 0, 25)]
    [InlineData("option='Positions' posList='-100 0, 100 50' padding='10 0 0 0'", 210, 50, -5, 25)]
    [InlineData("option='Size' center='30 40' size='80 60'", 80, 60, 30, 40)]
    [InlineData("targetTags='TutorialParent' option='None'", 0, 0, 0, 0)]
    public void The_light_has_the_place_and_size_of_its_shape(string shape, float width, float height, float x, float y)
    {
        using var stage = new Stage();
        var tree = Run(stage, $"<ShowCustomHighlightShapeScreen><HighlightShape {shape} /></ShowCustomHighlightShapeScreen><WaitTouch />");
        var light = UICustomHighlightShapeScreen.I.Node.FindAll<UIHighlightShape>(false);
        if (width == 0)
        {
            Assert.Empty(light);
            Assert.Equal(TreeStatus.Failure, tree.Status);
            return;
        }
        var canvas = UIManager.I.Canvas.Node;
        var (size, place) = (light.Single().Node.Rect!.Size, canvas.ToLocal(light[0].Node.WorldPosition));
        Assert.Equal((width, height, x, y), (MathF.Round(size.X), MathF.Round(size.Y), MathF.Round(place.X), MathF.Round(place.Y)));
    }

    [Fact]
    public void A_waiting_step_ignores_earlier_calls_of_the_game()
    {
        using var stage = new Stage();
        WaitCall.Call(WaitCall.ChangeMergeMode);
        var tree = Run(stage, "<WaitCall callID='ChangeMergeMode' />");
        stage.Wait(0.1f);
        WaitCall.Call(WaitCall.ChangeMainMode);
        stage.Wait(0.1f);
        Assert.Equal(TreeStatus.Running, tree.Status);
        WaitCall.Call(WaitCall.ChangeMergeMode);
        stage.Wait(0.1f);
        Assert.Equal(TreeStatus.Success, tree.Status);
    }

    [Fact]
    public void Input_held_back_by_a_lesson_stays_so_after_a_wait_for_a_touch()
    {
        using var stage = new Stage();
        Run(stage, "<EnableTutorialDimmer /><FirstOf><WaitTouch /><WaitCall callID='On' /></FirstOf><WaitCall callID='Done' />");
        WaitCall.Call("On");
        stage.Wait(0.1f);
        Assert.True(TutorialDimmer.I.IsEnabled());
        WaitCall.Call("Done");
        stage.Wait(0.1f);
        Assert.False(TutorialDimmer.I.IsEnabled());
    }

    [Fact]
    public void Every_lesson_has_its_tree_and_its_texts()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        var texts = new StringDataManager(StringDataManager.DefaultLanguageID);
        foreach (var lesson in DataManager.Init().GetDatas<TutorialData>())
            Assert.True(Template.Get(lesson.behaviorTreePath).Model.Get<BehaviorTree>() is not null, $"{lesson.ID}: {lesson.behaviorTreePath}");
        foreach (var file in Directory.EnumerateFiles(Content.FileOf("Tutorial/Tree")))
            foreach (Match match in TextKey().Matches(File.ReadAllText(file))) Assert.True(texts.ContainsID(match.Value), $"{file}: {match.Value}");
    }

    /// <summary>The bubble also stays inside while it opens, when it is larger than at the end for a moment.</summary>
    [Theory, InlineData("Default"), InlineData("Upper")]
    public void No_bubble_leaves_the_screen_in_any_language(string kind)
    {
        using var stage = new Stage();
        var parent = stage.World.FindTag(TutorialTags.TutorialParent)!;
        var widest = Enum.GetValues<LanguageID>().Where(static language => language != LanguageID.None)
            .SelectMany(static language => DataFile.ReadTexts(Content.FileOf($"Data/StringDataBuildObject/{language}.json"))["tutorial"].Values)
            .MaxBy(text => WidthOf(Show(text)))!;
        var bubble = Show(widest);
        for (var frame = 0; frame < 60; frame++)
        {
            stage.Wait(1 / 60f);
            Assert.True(bubble.Rect!.WorldBox.Right <= stage.World.Screen.Size.X, $"{widest} {bubble.Rect.WorldBox}");
        }
        Assert.Equal(1, bubble.Scale.X, 0.001f);

        static float WidthOf(Node bubble)
        {
            var width = bubble.Rect!.Size.X;
            bubble.Parent!.Destroy();
            return width;
        }

        Node Show(string text)
        {
            var box = Template.Get($"Tutorial/Parts/Reserved/{kind}TextBox").Instantiate(stage.World, parent);
            box.Require<UITextBox>().SetInfo(text);
            return box.Find("bubble")!;
        }
    }

    /// <summary>Blockers that take more hits than the first of their kind have a text of their own.</summary>
    [Fact]
    public void Every_blocker_is_explained_in_its_first_level()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        var (tables, seen, faults) = (DataManager.Init(), new HashSet<int>(), new List<string>());
        var (firstLevels, strongest) = (new Dictionary<int, int>(), new Dictionary<int, int>());
        LevelLoader.Initialize();
        Patience.Until(static () => LevelLoader.IsLoaded);
        foreach (var level in tables.GetDatas<ReleaseLevelData>().OrderBy(static level => level.releaseLevel))
        {
            var data = LevelLoader.LoadBuildExceptBriefData(level.fileGroup, level.fileLevel)!;
            var lesson = tables.FindTutorialData(LevelIDType.Release, level.releaseGroup, level.releaseLevel, TutorialConditionType.InGamePlayStart);
            seen.UnionWith(lesson?.highlightElementIDList ?? []);
            foreach (var cell in data.boardData!.cellDataList.Concat(data.boardCover2Data?.cellDataList ?? []))
                foreach (var (id, stage) in new[] { (cell.baseElementID, cell.baseElementStage), (cell.coverElementID, cell.coverElementStage) })
                {
                    if (!ElementIDs.IsBlockerID(id)) continue;
                    var name = $"{ElementResManager.GetElementResource(id)?.ElementName} in level {level.releaseLevel}";
                    if (seen.Add(id)) faults.Add(name);
                    if (firstLevels.TryAdd(id, level.releaseLevel) || firstLevels[id] == level.releaseLevel)
                        strongest[id] = Math.Max(strongest.GetValueOrDefault(id), stage);
                    else if (stage > 1 && strongest[id] <= 1 && tables.GetElementGoalData(id) is not { strongID: not "" })
                        faults.Add($"strong {name}");
                }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [GeneratedRegex(@"(?<=(contentsID|text)="")[a-z][\w.]+")]
    private static partial Regex TextKey();
}
