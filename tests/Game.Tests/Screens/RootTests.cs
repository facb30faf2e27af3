using Fernwick;

namespace Game.Tests;

public class RootTests : IDisposable
{
    readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    /// <summary>The window, then the part in its middle over which screens spread their contents, in units of the canvas.</summary>
    [Theory]
    [InlineData(1080, 1920, 1080, 1920)]
    [InlineData(540, 960, 1080, 1920)]
    [InlineData(1920, 1080, 1080, 1920)]
    [InlineData(1080, 4000, 1080, 2280)]
    public void Screens_keep_to_the_portrait_area_in_any_window(float width, float height, float areaWidth, float areaHeight)
    {
        _stage.Do("push Intro, push InGame, open Shop");
        _stage.World.Screen.Size = new(width, height);
        var page = _stage.Pages.GetCurrPageData()!.Page!;
        Assert.Equal(new(areaWidth, areaHeight), page.SafeAreaRectTransform!.Rect!.Size);
        Assert.Equal(new Vector2(width, height) / 2, page.SafeAreaRectTransform.WorldPosition);
        _stage.Wait(1);
        Assert.Equal("Shop clicked", _stage.Do("tap Shop_button"));
    }

    [Fact]
    public void Pages_and_popups_are_found_by_index_and_by_ID()
    {
        _stage.Do("push Intro, push InGame, push Intro, open Shop, open MsgBox");
        Assert.Equal([_stage.Pages.GetPageDataAt(0)!, _stage.Pages.GetPageDataAt(2)!], _stage.Pages.GetPageDatasInStack(PageID.Intro));
        Assert.Same(_stage.Popups.GetPopupDataAt(0), _stage.Popups.GetPopupData(PopupID.Shop));
        Assert.Null(_stage.Pages.GetPageDataAt(3));
        Assert.Equal(["PageData index error. index : 3"], _stage.Errors);
    }

    [Fact]
    public void A_node_lifted_over_all_popups_goes_back_to_its_place()
    {
        _stage.Do("push Intro, open Shop");
        var button = _stage.Pages.Node.Find("Intro_button")!;
        var origin = (button.Parent, button.Index, button.WorldMatrix);
        UIManager.I.SetAsOverlay(button);
        Assert.Equal("Intro clicked", _stage.Do("tap Intro_button"));
        UIManager.I.SetAsOverlay(button);
        UIManager.I.RestoreFromOverlay(button);
        Assert.Equal(origin, (button.Parent, button.Index, button.WorldMatrix));
        UIManager.I.RestoreFromOverlay(button);
        Assert.Equal(["Invalid Access(Set Overlay) : Intro_button", "Invalid Access(Restore from Overlay) : Intro_button"], _stage.Errors);
    }

    [Fact]
    public void A_screenshot_leaves_everything_where_it_was()
    {
        var folder = Directory.CreateTempSubdirectory("shots").FullName;
        _stage.World.Set(new KeyValueStore(folder));
        _stage.World.Set(new StringDataManager(LanguageID.English));
        _stage.Do("push Intro");
        var button = _stage.Pages.Node.Find("Intro_button")!;
        var (parent, place) = (button.Parent, button.WorldMatrix);
        var told = new List<bool>();
        UIManager.I.TakeUIScreenshot_WithMakeBackground([button], button, "Island_1", told.Add);
        Assert.Equal((parent, place), (button.Parent, button.WorldMatrix));
        Assert.Equal([false, true], told);
        Assert.Contains(Path.GetFileName(folder), ToastManager.I.Node.Find<TweeningToastMessage>()!.Message);
        Assert.Equal([0xFF, 0xD8], File.ReadAllBytes(Path.Combine(folder, "Screenshot", "Island_1.jpg"))[..2]);
        Patience.Delete(folder);
    }

    [Fact]
    public void A_screenshot_that_cannot_be_saved_says_so()
    {
        var folder = Directory.CreateTempSubdirectory("shots").FullName;
        File.WriteAllText(Path.Combine(folder, "Screenshot"), "in its place");
        _stage.World.Set(new KeyValueStore(folder));
        _stage.World.Set(new StringDataManager(LanguageID.English));
        _stage.Do("push Intro");
        UIManager.I.TakeUIScreenshot_WithMakeBackground([_stage.Pages.Node.Find("Intro_button")!], null, "Island_1");
        Assert.Equal(StringDataManager.I.GetString("common.ui_picture_not_saved"), ToastManager.I.Node.Find<TweeningToastMessage>()!.Message);
        Patience.Delete(folder);
    }
}
