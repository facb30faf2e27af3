namespace Engine.Tests;

[Flags]
public enum Hue { None = 0, Red = 1, Green = 2, Blue = 4 }

public readonly record struct Cell(int X, int Y);

public class Stage
{
    public string Name = "";
    public int Hits = 1;
    public Stage? Next;
    public Node? Seat;
}

public sealed class GoldenStage : Stage
{
    public int Worth;
}

public sealed class Tune
{
    public string Name { get; init; } = "";
    public List<int> Notes { get; init; } = [];
}

public sealed class Everything : Component
{
    public int Count = 7;
    public float Speed;
    public bool IsOpen;
    public int? Limit;
    public Hue Hues;
    public Hue[] HueList = [];
    public Vector2 Size;
    public Color Tint;
    public Box Area;
    public Cell Cell;
    public List<Cell> Cells = [];
    public int SortingLayer;
    public Stage? Stage;
    public List<Stage> Stages = [];
    public List<Tune> Tunes = [];
    public Template? Row;
    public Node? Seat;
    public UIRect? Frame;
    public Caption? Title;
    public Caption[] Captions = [];
    public string Written { get; private set; } = "";
    readonly string _bgmID = "";
    public string BgmID => _bgmID;
    public string SeenAtCreation = "";

    protected override void OnCreate() => SeenAtCreation = $"{Title?.Text} {Title?.Node.Name}";
}

public sealed class Guest : Component
{
    [ThreadStatic] public static WeakReference? Last;

    public Guest() => Last = new(this);
}

public sealed class Caption : Component
{
    public string Text = "", Font = "";
}

public abstract class AStep;

public sealed class Steps : AStep
{
    public List<AStep> All { get; init; } = [];
    AStep? _current;
    public AStep Next() => _current = All[_current is null ? 0 : All.IndexOf(_current) + 1];
}

public sealed class Say : AStep
{
    public string Text = "";
}

public sealed class Press : Component
{
    public Action? Click;
    public event Action<string>? Named;
    public Action<string, int> Dropped = (_, _) => { };

    public void Do()
    {
        Click?.Invoke();
        Named?.Invoke("ann");
        Dropped("", 0);
    }
}

public class ScreenScript : Component
{
    public List<string> Calls = [];
    void OnYes(bool loud = false) => Calls.Add(loud ? "YES" : "yes");
    protected void OnTab(int tab) => Calls.Add($"tab {tab}");
    public void OnName(string name) => Calls.Add($"name {name}");
}

public sealed class PopupScript : ScreenScript;

public class TemplateTests
{
    static Everything Read(string attributes, string inner = "")
    {
        using var authored = new Authored(("a.xml", $"""
            <Node name="root">
              <Everything {attributes}>{inner}</Everything>
              <Node name="title" rect="center 10 10"><Caption text="Hello" /><Caption text="Again" /></Node>
            </Node>
            """), ("row.xml", "<Node />"));
        var made = authored.Make("a").Require<Everything>();
        Assert.Empty(authored.Errors);
        return made;
    }

    public static TheoryData<string, Func<Everything, object?>, object?> Values => new()
    {
        { "count='3'", e => e.Count, 3 },
        { "", e => e.Count, 7 },
        { "speed='0.5'", e => e.Speed, 0.5f },
        { "IsOpen='true'", e => e.IsOpen, true },
        { "limit='4'", e => e.Limit, 4 },
        { "limit=''", e => e.Limit, null },
        { "hues='Red Blue'", e => e.Hues, Hue.Red | Hue.Blue },
        { "hueList='Red Blue, Green'", e => string.Join("/", e.HueList), "Red, Blue/Green" },
        { "size='120 40'", e => e.Size, new Vector2(120, 40) },
        { "size='2'", e => e.Size, new Vector2(2, 2) },
        { "tint='FF000080'", e => e.Tint, Color.Parse("FF000080") },
        { "area='1 2 3 4'", e => e.Area, new Box(1, 2, 3, 4) },
        { "cell='3 4'", e => e.Cell, new Cell(3, 4) },
        { "cells='3 4, 5 6'", e => e.Cells[1], new Cell(5, 6) },
        { "sortingLayer='Grid'", e => e.SortingLayer, Layers.FindSorting("Grid") },
        { "written='a, b'", e => e.Written, "a, b" },
        { "bgmID='lobby'", e => e.BgmID, "lobby" },
        { "enabled='false'", e => e.Enabled, false },
        { "row='row'", e => e.Row!.Path, "row" },
        { "title='@title'", e => e.SeenAtCreation, "Hello title" },
        { "title='@title#2'", e => e.Title!.Text, "Again" },
        { "captions='@title, @title#2'", e => e.Captions.Length, 2 },
        { "seat='@root/title'", e => e.Seat!.Name, "title" },
        { "frame='@title'", e => e.Frame!.Size, new Vector2(10, 10) },
    };

    [Theory]
    [MemberData(nameof(Values))]
    public void An_attribute_sets_the_member_of_its_name(string attributes, Func<Everything, object?> value, object? expected) =>
        Assert.Equal(expected, value(Read(attributes.Replace('\'', '"'))));

    [Fact]
    public void Nested_elements_are_records_and_lists_and_each_copy_has_its_own()
    {
        using var authored = new Authored(("a.xml", """
            <Node name="a">
              <Everything>
                <stage name="first" seat="@a"><next name="second" /></stage>
                <stages><Stage hits="3" /><GoldenStage worth="5" /><Item name="plain" /></stages>
              </Everything>
            </Node>
            """));
        Everything one = authored.Make("a").Require<Everything>(), other = authored.Make("a").Require<Everything>();
        Assert.Equal("first second a", $"{one.Stage!.Name} {one.Stage.Next!.Name} {one.Stage.Seat!.Name}");
        Assert.Equal([3, 1, 1], one.Stages.Select(s => s.Hits));
        Assert.Equal(5, Assert.IsType<GoldenStage>(one.Stages[1]).Worth);
        Assert.Same(other.Node, other.Stage!.Seat);
        Assert.NotSame(one.Stage.Next, other.Stage.Next);
        Assert.NotSame(one.Stages[0], other.Stages[0]);
        Assert.Empty(authored.Errors);
    }

    [Fact]
    public void Records_that_never_change_are_shared_and_may_have_a_file_of_their_own()
    {
        using var authored = new Authored(("tunes/far.xml", "<Tune name='far' />"), ("a.xml", """
            <Node>
              <Everything tunes="tunes/far" />
              <Everything><tunes><Tune name="near" notes="1, 2" /></tunes></Everything>
            </Node>
            """));
        List<Everything> one = authored.Make("a").FindAll<Everything>(), other = authored.Make("a").FindAll<Everything>();
        Assert.Equal("far near 2", $"{one[0].Tunes[0].Name} {one[1].Tunes[0].Name} {one[1].Tunes[0].Notes[1]}");
        Assert.Same(one[0].Tunes[0], other[0].Tunes[0]);
        Assert.Same(one[1].Tunes[0], other[1].Tunes[0]);
        Assert.NotSame(one[1].Tunes, other[1].Tunes);
        Assert.Empty(authored.Errors);
    }

    [Fact]
    public void An_element_named_after_a_type_fills_the_field_of_that_type()
    {
        using var authored = new Authored(("steps.xml", """
            <Steps>
              <Say text="Hello, you" />
              <Steps><Say><text>Bye</text></Say></Steps>
            </Steps>
            """));
        var steps = Asset.Get<Steps>("steps");
        Assert.Equal("Hello, you", ((Say)steps.Next()).Text);
        Assert.Equal("Bye", ((Say)((Steps)steps.All[1]).All[0]).Text);
        Assert.Same(steps, Asset.Get<Steps>("steps"));
        Assert.Empty(authored.Errors);
    }

    [Fact]
    public void Events_call_the_nearest_component_above_that_has_the_method()
    {
        using var authored = new Authored(("a.xml", """
            <Node name="a">
              <PopupScript />
              <Node name="other"><ScreenScript /></Node>
              <Node><Press click="OnYes" named="OnName" dropped="OnTab(3)" /></Node>
              <Node><Press click="@other.OnYes" named="OnYes" /></Node>
            </Node>
            """));
        var node = authored.Make("a");
        foreach (var press in node.FindAll<Press>()) press.Do();
        Assert.Equal(["yes", "name ann", "tab 3", "yes"], node.Require<ScreenScript>().Calls);
        Assert.Equal(["yes"], node.Child("other")!.Require<ScreenScript>().Calls);
        Assert.Empty(authored.Errors);
    }

    [Fact]
    public void An_inserted_template_is_changed_by_name()
    {
        using var authored = new Authored(
            ("ui/button.xml", """
                <Node rect="center 300 100" tag="Button">
                  <Press />
                  <Everything seat="@button" title="@label" count="{count}" />
                  <Node name="face"><Node name="label"><Caption text="{text:OK}" /></Node></Node>
                </Node>
                """),
            ("a.xml", """
                <Node name="a">
                  <ScreenScript />
                  <Node template="ui/button" />
                  <Node name="yes" template="ui/button" rect="top 20 20" text="Yes" speed="2" click="OnYes">
                    <Everything isOpen="true" />
                    <Node name="label" tag="Changed"><Caption font="big" /></Node>
                    <Node name="extra" />
                  </Node>
                </Node>
                """));
        var node = authored.Make("a");
        Assert.Empty(authored.Errors);
        Node plain = node.Children[0], yes = node.Children[1];
        Assert.Equal("button OK 7", $"{plain.Name} {plain.Find<Caption>()!.Text} {plain.Require<Everything>().Count}");

        var everything = yes.Require<Everything>();
        Assert.Equal("yes Yes big 2 True", $"{yes.Name} {everything.Title!.Text} {everything.Title.Font} {everything.Speed} {everything.IsOpen}");
        Assert.Same(yes, everything.Seat);
        Assert.Equal("Button Changed", $"{yes.Tag} {everything.Title.Node.Tag}");
        Assert.Equal(new Vector2(20), yes.Rect!.Size);
        Assert.Equal(["face", "extra"], yes.Children.ToArray().Select(c => c.Name));
        yes.Require<Press>().Do();
        Assert.Equal(["yes"], node.Require<ScreenScript>().Calls);
    }

    [Fact]
    public void A_theme_replaces_single_files()
    {
        using var authored = new Authored(
            ("theme/3/label.xml", "<Node name='new' />"), ("theme/1/label.xml", "<Node name='old' />"),
            ("theme/1/a.xml", "<Node template='label' />"), ("plain.xml", "<Node name='plain' />"));
        Assert.Equal("old", authored.In("theme/1", "").Make("a").Name);
        Assert.Equal("new", authored.In("theme/3", "theme/1", "").Make("a").Name);
        Assert.Equal("plain", authored.Make("plain").Name);
        Assert.Equal(["a", "label", "plain"], authored.In("theme/3", "theme/1", "").World.Resources.List(""));
    }

    [Fact]
    public void Values_can_be_read_from_a_template_without_making_its_nodes()
    {
        using var authored = new Authored(("a.xml", """
            <Node rect="center 200 100">
              <Everything count="3" title="@label" />
              <Node name="label" rect="top 0 20 10 10"><Caption text="Hi" /></Node>
            </Node>
            """));
        var model = Template.Get("a").Read<Everything>()!;
        Assert.Equal("3 Hi ", $"{model.Count} {model.Title!.Text} {model.SeenAtCreation}");
        Assert.Same(model, Template.Get("a").Read<Everything>());
        Assert.Same(model, Resources.Current.Load<Everything>("a"));
        Assert.Equal(0, authored.World.Root.Children.Length);
    }

    [Fact]
    public void A_copy_of_a_node_has_the_values_of_its_template()
    {
        using var authored = new Authored(("a.xml", """
            <Node name="a">
              <Node name="rows">
                <Node name="row"><Everything title="@own" seat="@shared" /><Node name="own"><Caption text="x" /></Node></Node>
              </Node>
              <Node name="shared" />
            </Node>
            """));
        var node = authored.Make("a");
        var row = node.Find("row")!;
        row.Require<Everything>().Title!.Text = "changed";
        var copy = row.Copy().Require<Everything>();
        Assert.Same(row.Parent, copy.Node.Parent);
        Assert.Equal("x", copy.Title!.Text);
        Assert.Same(copy.Node, copy.Title.Node.Parent);
        Assert.Same(node.Child("shared"), copy.Seat);
    }

    [Theory]
    [InlineData("<Node>\n<Everythin/></Node>", "a.xml:2: there is no component 'Everythin'")]
    [InlineData("<Node>\n<Everything conut='1'/></Node>", "a.xml:2: Everything has no 'conut'")]
    [InlineData("<Node>\n<Everything\ncount='many'/></Node>", "a.xml:3: 'many' is no whole number")]
    [InlineData("<Node>\n<Everything hues='Pink'/></Node>", "a.xml:2: 'Pink' is no Hue: it has None, Red, Green, Blue")]
    [InlineData("<Node>\n<Everything seat='@b'/></Node>", "a.xml:2: there is no node 'b'")]
    [InlineData("<Node name='b'>\n<Everything title='@b'/></Node>", "a.xml:2: 'b' has no Caption")]
    [InlineData("<Node>\n<Everything row='none'/></Node>", "a.xml:2: there is no template 'none'")]
    [InlineData("<Node>\n<Press click='OnNo'/></Node>", "a.xml:2: no component on this node or above has a method OnNo for this event")]
    [InlineData("<Node>\n<Node template='a'/></Node>", "a.xml:2: 'a' would contain itself")]
    [InlineData("<Node>\n<Node template='none'/></Node>", "a.xml:2: there is no template 'none'")]
    [InlineData("<Node>\n<Node template='b' tite='x'/></Node>", "a.xml:2: neither the node nor its template has a 'tite'")]
    [InlineData("<Node\nrect='middle'/>", "a.xml:2: rect=\"middle\": write")]
    [InlineData("<Node\nreckt='middle'/>", "a.xml:2: a node has no 'reckt'")]
    [InlineData("<Node layer='Sky'/>", "a.xml:1: layer=\"Sky\": there is no such layer")]
    [InlineData("<Node>\n<Everything/>\n", "a.xml:3: a.xml is no sound XML")]
    [InlineData("<Nod/>", "a.xml:1: a template begins with <Node>, not <Nod>")]
    public void A_fault_is_one_line_that_names_file_and_line_and_the_rest_works(string template, string expected)
    {
        using var authored = new Authored(("a.xml", template), ("b.xml", "<Node />"));
        authored.Make("a");
        authored.Make("a");
        Assert.StartsWith(expected, Assert.Single(authored.Errors));
    }

    [Fact]
    public void Preparing_a_template_leaves_no_copy_in_memory()
    {
        using var authored = new Authored(("screen.xml", "<Node tag='front'><Guest /><Node name='seat' /></Node>"));
        var screen = Template.Get("screen");
        screen.Prepare();
        GC.Collect();
        Assert.False(Guest.Last!.IsAlive);
        Assert.True(screen.Is<Guest>());
        Assert.False(screen.Is<Caption>());
    }
}
