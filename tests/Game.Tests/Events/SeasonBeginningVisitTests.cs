using System.Reflection;
using Fernwick;

namespace Game.Tests;

/// <summary>The introduction of a new event of a season, and the level from which on it comes.</summary>
public sealed class SeasonBeginningVisitTests
{
    [Fact]
    public void The_icon_of_a_new_decoration_arrives_before_the_decoration_opens()
    {
        using var visitor = new SeasonVisitor();
        var seen = false;
        visitor.Opened += popup =>
            seen |= popup == PopupID.SeasonEvent1 && Icon()?.Node.Find("swinging")!.Scale == new Vector2(UILobbySign.LargeSize);
        visitor.GoTo(40, ContentsOpenType.SeasonEvent1, ContentsOpenType.SeasonEvent2, ContentsOpenType.SeasonEvent3);
        visitor.Until(() => Icon()?.Node.Find("swinging")!.Scale == Vector2.Zero);
        visitor.LookAround();
        Assert.False(seen, "The decoration opens right after the season's greeting.");
        visitor.ComeIn();
        visitor.Until(static () => Visitor.Popup == PopupID.SeasonEvent1);
        Assert.True(seen);
        visitor.LookAround();
        Assert.NotEqual(Vector2.Zero, Icon()!.Node.Find("swinging")!.Scale);

        UISeasonIcon? Icon() => visitor.World.Root.FindAll<UISeasonIcon>(false).FirstOrDefault();
    }

    [Theory]
    [InlineData(25, "Level 22")]
    [InlineData(26, "Level 29")]
    public void The_fair_announces_the_level_that_opens_the_running_event(int day, string level)
    {
        using var visitor = SeasonVisitor.At(21, new(2027, 12, day, 12, 0, 0));
        Assert.Equal(level, visitor.World.Root.Find<UIComingIcon>()!.Node.Find<UICountdown>()!.Node.Find<Text>()!.Value);
    }

    /// <summary>The player may have to close another popup first.</summary>
    [Fact]
    public void An_event_opens_at_the_level_that_the_fair_has_announced()
    {
        using var visitor = new SeasonVisitor();
        visitor.GoTo(17);
        visitor.LookAround();
        Assert.Empty(Visitor.Player.SeasonDataList);
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.Tap("next");
        visitor.LookAround(PopupID.SeasonEvent1);
        Assert.Equal(18, Visitor.Player.Level);
        Assert.Empty(visitor.Errors);
    }

    /// <summary>The fair ignores other touches while the event greets.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void The_greeting_of_an_event_leads_into_a_level_that_counts_for_it(bool closesWindow)
    {
        var folder = Directory.CreateTempSubdirectory("visit").FullName;
        var visitor = new SeasonVisitor(folder: folder);
        visitor.GoTo(40, ContentsOpenType.SeasonEvent3);
        visitor.LookAround(PopupID.SeasonEvent1);
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        if (closesWindow)
        {
            visitor.TapBoard();
            visitor.World.App.RequestQuit();
            visitor.Until(() => visitor.World.App.HasQuit);
            visitor.Dispose();
            visitor = new(folder: folder);
            Assert.Equal(PageID.InGame, Visitor.Page);
        }
        visitor.WinWithDewDrops();
        Assert.True(Visitor.Player.SeasonDataList[0].GetAllMissionProgress() > 0);
        Assert.Empty(visitor.Errors);
        visitor.Dispose();
        Patience.Delete(folder);
    }

    [Fact]
    public void A_new_season_unloads_all_pictures_of_the_last_one()
    {
        using var visitor = SeasonVisitor.At(20, new(2027, 11, 25, 12, 0, 0));
        Assert.Contains(PicturesIn(visitor.World), static path => path.StartsWith("ResourceTheme/4/"));
        visitor.Clock.Now = new(2027, 12, 2, 12, 0, 0);
        visitor.World.Root.Find<UINewLobby>()!.ProcessUpdateInfo(afterLevel: true);
        visitor.Until(static () => Visitor.Page != PageID.NewLobby);
        visitor.LookAround();
        var pictures = PicturesIn(visitor.World);
        Assert.Contains(pictures, static path => path.StartsWith("ResourceTheme/5/"));
        Assert.DoesNotContain(pictures, static path => path.StartsWith("ResourceTheme/4/"));
        Assert.Empty(visitor.Errors);
    }

    /// <summary>Returns the paths of all pictures that any object holds, visible or not.</summary>
    static HashSet<string> PicturesIn(World world)
    {
        var pictures = new HashSet<string>();
        foreach (var component in world.Root.FindAll<Component>(true))
            for (var type = component.GetType(); type != typeof(object); type = type.BaseType!)
                foreach (var field in type.GetFields(
                    BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                    if (typeof(Picture).IsAssignableFrom(field.FieldType) || typeof(IEnumerable<Picture>).IsAssignableFrom(field.FieldType))
                        pictures.UnionWith(field.GetValue(component) switch { Picture picture => [picture.Path], IEnumerable<Picture> all =>
                            all.Select(static picture => picture.Path), _ => [] });
        return pictures;
    }
}
