using Fernwick;

namespace Game.Tests;

public class PopupTests : IDisposable
{
    readonly Stage _stage = new();

    public PopupTests() => _stage.Do("push Intro");

    public void Dispose() => _stage.Dispose();

    APopup Top => _stage.Popups.GetCurrPopupData()!.Popup!;

    Node AddPivot(float x, float y)
    {
        var pivot = new Node(_stage.World, "pivot", _stage.Pages.Node);
        pivot.AddRect().Size = new(100, 60);
        pivot.Position = new(x, y);
        pivot.Add(new Image());
        return pivot;
    }

    [Fact]
    public void A_popup_hides_the_one_below_and_brings_it_back_to_its_place()
    {
        _stage.Do("open Shop, open MsgBox, open General");
        var entries = _stage.Pages.GetCurrPageData()!.GetPopupDataStack();
        bool IsInSight(int index) => entries[index].Popup!.Node.Position == Vector2.Zero;
        Assert.Equal([false, false, true], Enumerable.Range(0, 3).Select(IsInSight));

        // Closing a popup in the middle uncovers none.
        _stage.Do("close MsgBox");
        Assert.False(IsInSight(0));
        _stage.Do("push InGame, free, pop");
        Assert.False(IsInSight(0));
        _stage.Do("close General");
        Assert.True(IsInSight(0));
    }

    /// <summary>A popup may be told to close more than once, for example when an answer comes late, or twice.</summary>
    [Fact]
    public void A_popup_that_is_closed_twice_closes_no_other_one()
    {
        using var errors = new Errors();
        _stage.Do("open Shop, open General");
        var shop = _stage.Pages.GetCurrPageData()!.GetPopupDataStack()[0].Popup!;
        shop.Pop();
        shop.Pop();
        Assert.Equal([PopupID.General], Open());

        // A bubble that has just opened isn't the popup that is replaced.
        _stage.Popups.PushModeless(PopupID.MsgModeless, null, AddPivot(0, 0), DirectionFlag.Top);
        _stage.Do("swap MsgBox");
        Assert.Equal([PopupID.MsgBox], Open());
        Assert.Empty(errors.Messages);

        IEnumerable<PopupID> Open() => _stage.Pages.GetCurrPageData()!.GetPopupDataStack().Select(static data => data.PopupID);
    }

    [Fact]
    public void The_margin_lies_right_below_the_topmost_modal_popup()
    {
        _stage.Popups.Push(PopupID.Shop, hidePrev: false);
        _stage.Popups.PushModeless(PopupID.MsgModeless, null, AddPivot(0, 0), DirectionFlag.All);
        var layer = _stage.Popups.Node;
        var order = layer.Get<Canvas>()!.SortingOrder;
        Assert.Equal(
            [("margin", order), ("Shop", order + 2000), ("MsgModeless", order + 4000)],
            layer.Children.ToArray().Where(static node => node is { Active: true, Name: not "shade" })
            .Select(node => (node.Name, node.Get<Canvas>()!.SortingOrder)));
    }

    [Fact]
    public void A_popup_grows_in_once_the_button_has_sprung_back()
    {
        _stage.Heard = what => { if (what == "Intro clicked") _stage.Popups.Push(PopupID.Shop); };
        _stage.Do("tap Intro_button");
        var content = Top.GetCanvasGroup();
        Assert.Equal(0, content.Alpha);
        Assert.Contains(PopupManager.ButtonTweenDimmerID, TopDimmer.I.GetDimmerListFormattedString());

        var scales = new List<float>();
        _stage.World.Clock.Scale = 0;
        for (var i = 0; i < 60; i++)
        {
            _stage.Wait(0.01f);
            scales.Add(content.Node.Scale.X);
        }
        Assert.Equal((0.7f, 1.04f, 1f), (scales[0], MathF.Round(scales.Max(), 2), scales[^1]));
        Assert.Equal((1, true, false), (content.Alpha, content.Interactable, Top.IsTweening));
    }

    [Fact]
    public void The_content_of_a_popup_changes_while_it_is_out_of_sight()
    {
        _stage.Do("open Shop, wait");
        var content = Top.GetCanvasGroup();
        List<string> heard = [];
        void Swap(string name) => _stage.Popups.PlayPushAndPopAnimation(Top,
            () => heard.Add($"{name} at {content.Node.Scale.X:0.#}"), () => heard.Add($"{name} is back at {content.Node.Scale.X:0.#}"));

        Swap("first");
        _stage.Wait(0.05f);
        Assert.False(content.Interactable);
        // The second change interrupts the first one, which then doesn't report its end.
        Swap("second");
        _stage.Wait(1);
        Assert.Equal(["second at 0.7", "second is back at 1"], heard);
        Assert.Equal((1, true), (content.Alpha, content.Interactable));

        Swap("third");
        _stage.Do("close Shop, wait");
        Assert.Equal(2, heard.Count);
    }

    [Fact]
    public void A_hold_on_the_dimmer_pauses_while_its_popup_is_open()
    {
        using var hold = TopDimmer.I.Hold("buying");
        _stage.Popups.Push(PopupID.Shop, null, "buying");
        Assert.False(TopDimmer.I.Contains("buying"));
        // The hold stays paused when another popup replaces this one.
        _stage.Do("swap General, wait");
        Assert.False(UIManager.IsDimmerEnabled());
        // The hold also stays paused when a popup closes below another one, and when a further popup names the same hold.
        _stage.Popups.Push(PopupID.Shop);
        _stage.Popups.Pop(PopupID.General);
        _stage.Popups.Push(PopupID.General, null, "buying");
        _stage.Do("wait, key Escape, wait");
        _stage.Wait(1);
        Assert.False(UIManager.IsDimmerEnabled());
        _stage.Do("key Escape");
        Assert.True(TopDimmer.I.Contains("buying"));
        Assert.Empty(_stage.Errors);

        _stage.Popups.Push(PopupID.Shop, null, "selling");
        Assert.Equal("Dimmer is not contain. CallID: selling", _stage.Errors[0]);
        Assert.Equal(PopupID.Shop, Top.PopupID);
    }

    [Fact]
    public void A_screen_that_throws_while_it_opens_is_open_nevertheless()
    {
        _stage.Heard = what => { if (what.EndsWith("enable")) throw new InvalidOperationException(what); };
        Assert.EndsWith("Shop enable, Shop push", _stage.Do("open Shop"));
        Assert.EndsWith("InGame enable, InGame push, InGame pushed", _stage.Do("push InGame"));
    }

    [Fact]
    public void A_screen_without_template_changes_nothing()
    {
        _stage.Do("open Shop");
        Assert.Equal("", _stage.Do("push 999, fade 999, replace 999, open 9999, swap 9999, wait"));
        Assert.Equal((PageID.Intro, PopupID.Shop), (_stage.Pages.GetCurrPageData()!.PageID, Top.PopupID));
        Assert.Equal("Not found page object. PageID : 999", _stage.Errors[0]);
        Assert.Equal("Not found popup object. PopupID : 9999", _stage.Errors[^1]);
        Assert.False(UIManager.IsDimmerEnabled());
    }

    // ---- popups beside a node

    /// <summary>The popup's content is 200 wide and high and keeps 10 from everything; the pivot is 100 by 60.</summary>
    [Theory]
    [InlineData(0, 0, DirectionFlag.All, DirectionFlag.Left, -160, 0)]
    [InlineData(400, 0, DirectionFlag.All, DirectionFlag.Left, 240, 0)]
    [InlineData(-300, 600, DirectionFlag.Left | DirectionFlag.Right, DirectionFlag.Right, -140, 600)]
    [InlineData(0, 800, DirectionFlag.NoDiagonal, DirectionFlag.Bottom, 0, 660)]
    [InlineData(-300, -600, DirectionFlag.OnlyDiagonal, DirectionFlag.RightTop, -140, -460)]
    [InlineData(0, 900, DirectionFlag.Top, DirectionFlag.Top, 0, 850)]
    [InlineData(520, 300, DirectionFlag.Bottom, DirectionFlag.Bottom, 430, 160)]
    [InlineData(100, 200, DirectionFlag.None, DirectionFlag.None, 100, 200)]
    public void An_anchored_popup_turns_to_the_middle_and_stays_on_the_screen(float x, float y, DirectionFlag mask, DirectionFlag side, float left,
        float bottom)
    {
        _stage.Popups.PushModeless(PopupID.MsgModeless, null, AddPivot(x, y), mask);
        Assert.Equal(side, ((ModelessPopupData)_stage.Popups.GetCurrPopupData()!).AppliedDirectionFlag);
        var place = Top.Node.Position;
        Assert.Equal((left, bottom), (MathF.Round(place.X), MathF.Round(place.Y)));
    }

    [Theory]
    [InlineData(DirectionFlag.Top, "tipBottom")]
    [InlineData(DirectionFlag.RightBottom, "tipTop")]
    [InlineData(DirectionFlag.Left, "")]
    public void The_tail_of_a_bubble_points_at_its_node(DirectionFlag side, string expected)
    {
        UIMsgModeless.Show("Here", AddPivot(0, 0), side, "", PopupID.UnlockLevelTooltip);
        Assert.Equal(expected, string.Concat(new[] { "tipTop", "tipBottom" }.Where(name => Top.Node.Find(name)!.Active)));
    }

    /// <summary>`textWidth` doesn't include the margin of the bubble.</summary>
    [Fact]
    public void A_bubble_has_the_text_width_that_was_asked_for()
    {
        float WidthOf(float textWidth)
        {
            var param = new UIMsgModeless.Param { Contents = string.Join(' ', Enumerable.Repeat("word", 20)), textWidth = textWidth };
            _stage.Popups.PushModeless(PopupID.UnlockLevelTooltip, param, AddPivot(0, 0), DirectionFlag.Top);
            return Top.RectTransform.Size.X - 88;
        }
        Assert.Equal(300, WidthOf(300));
        Assert.InRange(WidthOf(0), 400, 620);
    }

    [Fact]
    public void A_question_without_a_text_or_an_action_says_so()
    {
        string Ask(UIMsgConfirm.Param param)
        {
            _stage.Popups.Push(PopupID.MsgConfirm, param);
            return Top.Node.Find("contents")!.Require<Text>().Value;
        }
        Assert.Contains("Need Action !!!", Ask(new() { Contents = "Sure?" }));
        Assert.Contains("Need Contents !!!", Ask(new() { OnConfirmAction = static _ => { } }));
        Assert.Equal("Sure?", Ask(new() { Contents = "Sure?", OnConfirmAction = static _ => { } }));
    }

    [Fact]
    public void A_bubble_can_only_belong_to_the_screen_on_top_and_closes_with_it()
    {
        var onPage = _stage.Pages.GetCurrPageData()!.Page!.Node.Find("Intro_button")!;
        Assert.True(_stage.Popups.PushModeless(PopupID.MsgModeless, null, onPage, DirectionFlag.Top));
        _stage.Do("open Shop, wait");
        Assert.Equal(1, _stage.Popups.GetStackCount());
        Assert.False(_stage.Popups.PushModeless(PopupID.MsgModeless, null, onPage, DirectionFlag.Top));
        Assert.True(_stage.Popups.PushModeless(PopupID.MsgModeless, null, Top.Node.Find("Shop_button")!, DirectionFlag.Top));
    }

    [Fact]
    public void A_bubble_does_not_cover_the_close_button()
    {
        _stage.Do("open Shop, wait");
        var pivot = new Node(_stage.World, "pivot", Top.Node.Find("Shop_panel")!);
        pivot.AddRect().Size = new(100, 60);
        pivot.Position = new(290, 150);
        UIMsgModeless.Show("Here", pivot, DirectionFlag.Top, "", PopupID.UnlockLevelTooltip);
        Assert.Equal(DirectionFlag.Bottom, ((ModelessPopupData)_stage.Popups.GetCurrPopupData()!).AppliedDirectionFlag);
    }

    /// <summary>`open`: the popups, from the lowest to the top one. `left`: those that a touch far outside leaves open.</summary>
    [Theory]
    [InlineData("PopMe PopMe", "")]
    [InlineData("PopMe BreakPopAtMe PopMe", "PopMe BreakPopAtMe")]
    [InlineData("PopMe None PopMe", "None")]
    public void A_touch_outside_closes_modeless_popups(string open, string left)
    {
        foreach (var type in open.Split(' '))
            _stage.Popups.PushModeless(PopupID.MsgModeless, null, AddPivot(0, 0), DirectionFlag.Left, "", Enum.Parse<ModelessAutoPopType>(type));
        _stage.Wait(1);
        _stage.Tap(new Vector2(1000, 1800));
        Assert.Equal(left,
            string.Join(' ', _stage.Pages.GetCurrPageData()!.GetPopupDataStack().Select(data => ((ModelessPopupData)data).ModelessAutoPopType)));
    }

    [Fact]
    public void The_press_that_closes_a_bubble_does_not_open_it_again()
    {
        var pivot = AddPivot(0, 300);
        _stage.Heard = what =>
        {
            if (what != "Intro clicked") return;
            _stage.Popups.PushModeless(PopupID.MsgModeless, null, pivot, DirectionFlag.Top, "tip");
        };
        foreach (var count in new[] { 1, 0, 1 })
        {
            _stage.Do("tap Intro_button, wait");
            Assert.Equal(count, _stage.Popups.GetStackCount());
        }
    }

    [Fact]
    public void A_second_tap_on_what_opens_a_popup_does_not_close_it()
    {
        _stage.Do("open Shop, wait 0.4, tap margin, wait");
        Assert.Equal(1, _stage.Popups.GetStackCount());
        _stage.Do("tap margin, wait");
        Assert.Equal(0, _stage.Popups.GetStackCount());
    }

    [Fact]
    public void The_touch_that_closes_a_bubble_leaves_the_popup_below_it_open()
    {
        _stage.Do("open Shop, wait");
        _stage.Popups.PushModeless(PopupID.MsgModeless, null, AddPivot(0, 0), DirectionFlag.Top);
        _stage.Do("wait, tap margin, wait");
        Assert.Equal(PopupID.Shop, _stage.Popups.GetCurrPopupData()?.PopupID);
        _stage.Do("tap margin, wait");
        Assert.Equal(0, _stage.Popups.GetStackCount());
    }

    [Fact]
    public void Return_answers_the_screen_below_a_bubble()
    {
        _stage.Do("push Intro, open Shop, wait");
        _stage.Popups.PushModeless(PopupID.MsgModeless, null, AddPivot(0, 0), DirectionFlag.Top);
        _stage.Do("wait");
        Assert.Contains("Shop clicked", _stage.Do("key Return"));
        Assert.Equal(PopupID.Shop, _stage.Popups.GetCurrPopupData()?.PopupID);
    }

    [Fact]
    public void A_tooltip_closes_when_the_finger_is_lifted()
    {
        var pivot = AddPivot(0, 300);
        foreach (var heldFor in new[] { 0.5f, 0 })
        {
            _stage.World.Input.PressPointer(default);
            _stage.Wait(0.02f);
            _stage.Popups.PushTooltip(PopupID.MsgTooltip, null, pivot, DirectionFlag.Top);
            _stage.Wait(heldFor);
            Assert.Equal(heldFor > 0 ? 1 : 0, _stage.Popups.GetStackCount());
            _stage.World.Input.ReleasePointer(default);
            _stage.Wait(0.5f);
            Assert.Equal(0, _stage.Popups.GetStackCount());
            Assert.Equal("Intro clicked", _stage.Do("tap Intro_button"));
        }
    }
}
