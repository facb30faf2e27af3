using Fernwick;

namespace Game.Tests;

public class RandomWalkTests
{
    const int Steps = 4000;
    const int StepsBetweenChecks = 8;

    static readonly string[] _pages = ["Intro", "NewLobby", "InGame"];
    static readonly string[] _popups = ["MsgBox", "Shop", "General", "Continue"];

    /// <summary>Players tap everywhere while the game opens and closes screens, also from within the hooks of other screens.</summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(3, true)]
    [InlineData(4, true)]
    [InlineData(5, true)]
    public void The_top_screen_is_always_visible_and_answers(int seed, bool hooksJoinIn)
    {
        using var stage = new Stage((ulong)seed);
        var random = new Rng((ulong)seed);
        var told = new List<string>();
        stage.Heard = what =>
        {
            told.Add(what);
            if (!hooksJoinIn || what.Contains("init") || what.Contains(" cover") || what.Contains("lose") || random.Range(0, 40) > 0) return;
            if (ChooseChange(stage, random) is { } change) Do(change);
        };
        for (var i = 0; i < Steps; i++)
        {
            if (stage.Pages.GetPageDataStackCount() == 0) Do("push Intro");
            if (random.Range(0, 3) > 0) Touch(stage, random);
            else if (ChooseChange(stage, random) is { } change) Do(change);
            if (i % StepsBetweenChecks == 0 && FindFault(stage) is { } fault) Assert.Fail($"{fault} after {string.Join(", ", told.TakeLast(60))}");
        }

        void Do(string change)
        {
            told.Add($"[{change}");
            stage.Do(change);
            told.Add("]");
        }
    }

    /// <summary>Returns a random change of screens, or null if it isn't possible now.</summary>
    static string? ChooseChange(Stage stage, Rng random)
    {
        var (page, popup) = (_pages[random.Range(0, _pages.Length)], _popups[random.Range(0, _popups.Length)]);
        var (pageCount, popupCount) = (stage.Pages.GetPageDataStackCount(), stage.Popups.GetStackCount());
        return random.Range(0, 13) switch
        {
            0 => $"push {page}",
            1 => $"fade {page}",
            2 when pageCount > 0 => $"replace {page}",
            3 when pageCount > 0 => $"replace {page} fading",
            4 when pageCount > 1 => "pop",
            5 when pageCount > 1 => "pop fading",
            6 when stage.Pages.Contains(Enum.Parse<PageID>(page)) => $"until {page}",
            7 => "free",
            8 or 9 when pageCount > 0 => $"open {popup}",
            10 when popupCount > 0 => $"swap {popup}",
            11 when popupCount > 0 => "close",
            12 when popupCount > 0 => "closeAll",
            _ => null,
        };
    }

    static void Touch(Stage stage, Rng random)
    {
        var input = stage.World.Input;
        var point = new Vector2(random.Range(0, 1080), random.Range(0, 1920));
        switch (random.Range(0, 8))
        {
            case 0: input.PressKey(Key.Escape); break;
            case 1: input.PressKey(Key.Return); break;
            case 2: input.MovePointer(point); break;
            case 3 or 4: input.PressPointer(point); break;
            case 5 or 6: input.ReleasePointer(point); break;
            case 7:
                stage.Tap(stage.Popups.GetCurrPopupData() is { } top ? $"{top.PopupID}_close" : $"{stage.Pages.GetCurrPageData()!.PageID}_button");
                break;
        }
        stage.Wait(random.Range(0, 4) * 0.05f);
    }

    /// <summary>Waits until everything rests, and returns what is wrong then, or null.</summary>
    static string? FindFault(Stage stage)
    {
        var listener = stage.Heard;
        stage.Heard = null;
        stage.World.Input.ReleasePointer(default);
        stage.Wait(1);
        if (stage.Pages.GetPageDataStackCount() == 0) stage.Do("push Intro");

        var page = stage.Pages.GetCurrPageData()!;
        var shown = stage.World.Root.FindAll<AUIComponent>(false);
        AUIComponent?[] expected = [page.Page, .. page.GetPopupDataStack().Select(data => data.Popup)];
        if (stage.Errors.Count > 0) return $"errors: {string.Join('\n', stage.Errors)}";
        if (UIManager.IsDimmerEnabled()) return TopDimmer.I.GetDimmerListFormattedString();
        if (!shown.ToHashSet().SetEquals(expected!))
            return $"{string.Join(' ', shown)} are active, {string.Join<AUIComponent?>(' ', expected)} stand on the stacks";

        var top = page.GetCurrPopupData() is { } popup ? $"{popup.PopupID}" : $"{page.PageID}";
        var isAnswered = stage.Do($"tap {top}_button").Contains($"{top} clicked");
        stage.Heard = listener;
        return isAnswered ? null : $"{top} does not answer a click";
    }
}
