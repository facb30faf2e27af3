using Fernwick;

namespace Game.Tests;

public class RootTests : IDisposable
{
    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    /// The window, then the part in its middle over which screens spread their contents, in units of the canvas.
    [Theory]
    [InlineData(1080, 1920, 1080, 1920)]
    [InlineData(540, 960, 1080, 1920)]
    [InlineData(1920, 1080, 1080, 1920)]
    [InlineData(1080, 4000, 1080, 2280)]
    public void Screens_keep_to_the_portrait_area_in_any_window(float width, float height, float areaWidth, float areaHeight)
    {
        stage.Do("push Intro, push InGame, open Shop");
        stage.World.Screen.Size = new(width, height);
        var page = stage.Pages.GetCurrPageData()!.Page!;
        Assert.Equal(new(areaWidth, areaHeight), page.SafeAreaRectTransform!.Rect!.Size);
        Assert.Equal(new Vector2(width, height) / 2, page.SafeAreaRectTransform.WorldPosition);
        stage.Wait(1);
        Assert.Equal("Shop clicked", stage.Do("tap Shop_button"));
    }

    [Fact]
    public void A_screenshot_leaves_everything_where_it_was()
    {
        var folder = Directory.CreateTempSubdirectory("shots").FullName;
        stage.World.Set(new KeyValueStore(folder));
        stage.Do("push Intro");
        var button = stage.Pages.Node.Find("Intro_button")!;
        var (parent, place) = (button.Parent, button.WorldMatrix);
        var told = new List<bool>();
        UIManager.I.TakeUIScreenshot_WithMakeBackground([button], button, "Island_1", told.Add);
        Assert.Equal((parent, place), (button.Parent, button.WorldMatrix));
        Assert.Equal([false, true], told);
        Assert.Equal([0xFF, 0xD8], File.ReadAllBytes(Path.Combine(folder, "Screenshot", "Island_1.jpg"))[..2]);
        Directory.Delete(folder, true);
    }

    [Fact]
    public void A_screenshot_that_nothing_can_keep_says_so()
    {
        var folder = Directory.CreateTempSubdirectory("shots").FullName;
        File.WriteAllText(Path.Combine(folder, "Screenshot"), "in its place");
        stage.World.Set(new KeyValueStore(folder));
        stage.World.Set(new StringDataManager(LanguageID.English));
        stage.Do("push Intro");
        UIManager.I.TakeUIScreenshot_WithMakeBackground([stage.Pages.Node.Find("Intro_button")!], null, "Island_1");
        Assert.Equal(StringDataManager.I.GetString("common.ui_picture_not_saved"), ToastManager.I.Node.Find<TweeningToastMessage>()!.Message);
        Directory.Delete(folder, true);
    }
}
