using Fernwick;

namespace Game.Tests;

public sealed class TabTests : IDisposable
{
    readonly Stage _stage = new();
    readonly UITabPageController _pages;

    public TabTests()
    {
        _stage.Write("UI/Tabs", """
            <Node rect="center 900 900"><UITabPageController tabController="@tabs" tabPages="@page0, @page1, @page2"
              tabPageParent="@holder" prevButton="@prev" nextButton="@next" tabPageTerm="900 0" />
              <Node name="tabs" rect="top 900 200"><UITabController />
                <Node name="tab0" rect="left 300 200"><UITabControllerUnit selectedObject="@on0" deselectedObject="@off0" /><Node name="on0" />
                  <Node name="off0" rect="stretch"><UIButton click="OnBtnSelect" /><Image /></Node></Node>
                <Node name="tab1" rect="center 300 200"><UITabControllerUnit selectedObject="@on1" deselectedObject="@off1" /><Node name="on1" />
                  <Node name="off1" rect="stretch"><UIButton click="OnBtnSelect" /><Image /></Node></Node>
                <Node name="tab2" rect="right 300 200"><UITabControllerUnit selectedObject="@on2" deselectedObject="@off2" /><Node name="on2" />
                  <Node name="off2" rect="stretch"><UIButton click="OnBtnSelect" /><Image /></Node></Node></Node>
              <Node name="holder" rect="center 900 400"><Node name="page0" rect="stretch" />
                <Node name="page1" rect="stretch" /><Node name="page2" rect="stretch" /></Node>
              <Node name="prev" rect="bottomleft 200 200"><UIButton click="OnBtnPrev" /><Image /></Node>
                <Node name="next" rect="bottomright 200 200"><UIButton click="OnBtnNext" /><Image /></Node></Node>
            """);
        _stage.Do("push Intro");
        _pages = Template.Get("UI/Tabs").Instantiate(_stage.World, UIManager.I.EffectParent).Require<UITabPageController>();
    }

    public void Dispose() => _stage.Dispose();

    /// <summary>The chosen tab, the visible pages, and whether there are buttons to the page before and the page after.</summary>
    string Seen => string.Join(' ', _pages.Node.FindAll<UITabController>()[0].SelectedIndex,
        string.Concat(Enumerable.Range(0, 3).Where(i => _stage.World.Root.Find($"page{i}")!.Active)),
        _stage.World.Root.Find("prev")!.Active ? "<" : "", _stage.World.Root.Find("next")!.Active ? ">" : "");

    [Fact]
    public void Tabs_and_buttons_lead_to_the_same_pages()
    {
        Assert.Equal("0 0  >", Seen);
        _stage.Do("tap off2, wait");
        Assert.Equal("2 2 < ", Seen);
        _stage.Do("tap prev, wait");
        Assert.Equal("1 1 < >", Seen);
        _pages.Select(0);
        Assert.Equal("0 0  >", Seen);
        Assert.Empty(_stage.Errors);
        _pages.Select(3);
        Assert.Equal(("0 0  >", 1), (Seen, _stage.Errors.Count));
    }
}
