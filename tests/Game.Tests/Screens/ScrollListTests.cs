using Fernwick;

namespace Game.Tests;

public sealed class ScrollListTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("list").FullName;
    readonly World _world = new(1);
    readonly NumberList _list;

    public ScrollListTests()
    {
        File.WriteAllText(Path.Combine(_folder, "row.xml"), """<Node rect="center 400 90"><NumberRow /></Node>""");
        File.WriteAllText(Path.Combine(_folder, "tall.xml"), """<Node rect="center 400 190"><NumberRow /></Node>""");
        File.WriteAllText(Path.Combine(_folder, "list.xml"), """
            <Node><Canvas />
              <Node name="list" rect="center 400 500"><NumberList spacing="10" startPadding="0" endPadding="0" margin="0" />
                <ScrollView content="@content" /><Node name="content" rect="stretch" /></Node></Node>
            """);
        GameApp.Prepare(_world);
        _world.Resources = _world.Resources.With(_folder);
        _list = Template.Get("list").Instantiate(_world).Find<NumberList>()!;
    }

    public void Dispose()
    {
        _world.Dispose();
        Patience.Delete(_folder);
    }

    string Shown =>
        string.Join(' ', Enumerable.Range(0, _list.GetDataCount()).Where(i => _list.GetUnit(i) is not null).Select(i => _list.GetUnit(i)!.Shown));
    int Rows => _world.Root.FindAll<NumberRow>().Count;

    [Fact]
    public void Ten_thousand_rows_take_no_more_nodes_than_the_view_has_room_for()
    {
        _list.MakeList(Enumerable.Range(0, 10_000));
        Assert.Equal("0 1 2 3 4", Shown);
        for (var i = 0; i <= 200; i++) _list.ScrollView.NormalizedPosition = new(0, 1 - i / 200f);
        Assert.Equal("9995 9996 9997 9998 9999", Shown);
        Assert.InRange(Rows, 5, 7);
    }

    [Fact]
    public void Rows_come_and_go_where_the_player_looks()
    {
        _list.MakeList([1, 2, 3, 4, 5, 6]);
        _list.SetFocus(5, 1, 1);
        _list.MakeList([7, 1, 2, 3, 4, 5, 8], resetScroll: false);
        Assert.Equal("1 2 3 4 5", Shown);
        _list.MakeList([]);
        Assert.Equal("", Shown);
    }

    /// <summary>Rows that show the same as before are not updated.</summary>
    [Fact]
    public void Single_rows_can_be_added_and_removed_while_the_others_stay_as_they_are()
    {
        _list.MakeList([1, 2, 3, 4, 5, 6, 7]);
        var kept = _list.GetUnit(2);
        _list.RemoveAt(1);
        Assert.Equal(("1 3 4 5 6", true, -100f), (Shown, _list.GetUnit(1) == kept, kept!.Node.Rect!.AnchoredPosition.Y));
        _list.Insert(0, 9);
        _list.Remove(4);
        _list.Remove(42);
        _list.Add(8);
        Assert.Equal(("9 1 3 5 6", 7, 2), (Shown, _list.GetDataCount(), kept.DataIndex));
        Assert.Equal(kept, _list.GetUnit(2));
        _list.Clear();
        Assert.Equal("", Shown);
    }

    [Theory]
    [InlineData(50, 0, 0, "50 51 52 53 54")]
    [InlineData(50, 1, 1, "46 47 48 49 50")]
    [InlineData(0, 1, 1, "0 1 2 3 4")]
    [InlineData(99, 0, 0, "95 96 97 98 99")]
    public void The_list_can_scroll_a_row_to_any_place_in_the_view(int index, float unitPivot, float viewPos, string shown)
    {
        _list.MakeList(Enumerable.Range(0, 100));
        _list.SetFocus(index, unitPivot, viewPos);
        Assert.Equal(shown, Shown);
    }

    [Fact]
    public void Rows_of_different_sizes_lie_one_below_the_other()
    {
        _list.MakeList([1, -1, 2, -2, 3]);
        Assert.Equal([0, -100, -300, -400], Enumerable.Range(0, 4).Select(i => (int)_list.GetUnit(i)!.Node.Rect!.AnchoredPosition.Y));
    }
}

public sealed class NumberList : AUIScrollList<NumberRow, int>
{
    protected override string GetUnitPath(int data) => data < 0 ? "tall" : "row";
}

public sealed class NumberRow : AUIScrollListUnit<int>
{
    public int Shown { get; private set; }
    protected override void OnSetInfo(int data) => Shown = data;
}
