using Fernwick;

namespace Game.Tests;

public sealed class ToastTests : IDisposable
{
    readonly Stage _stage = new();
    public void Dispose() => _stage.Dispose();

    List<TweeningToastMessage> Toasts => ToastManager.I.Node.FindAll<TweeningToastMessage>();
    string Shown => string.Join(' ', Toasts.Select(toast => toast.Node.Find<Text>()!.Value));

    /// <summary>Toasts as short as these last less than two seconds.</summary>
    [Fact]
    public void Toasts_take_turns_half_a_second_apart_and_three_at_a_time()
    {
        foreach (var name in "ABCDE") ToastManager.I.Show($"{name}");
        var seen = new List<string> { Shown };
        for (var i = 0; i < 8; i++)
        {
            _stage.Wait(0.55f);
            seen.Add(Shown);
        }
        Assert.Equal(["A", "A B", "A B C", "A B C", "B C D", "C D E", "D E", "E", ""], seen);
        _stage.Wait(1);
        Assert.Equal("", Shown);
        Assert.False(ToastManager.I.Enabled);
        Assert.Empty(_stage.Errors);
    }

    [Fact]
    public void Short_toasts_make_room_for_others_below_a_long_one()
    {
        foreach (var text in new[] { new('m', 120), "B", "C", "D", "E" }) ToastManager.I.Show(text);
        _stage.Wait(3.8f);
        Assert.EndsWith("m D E", Shown);
        var boxes = Toasts.ConvertAll(toast => toast.Node.Rect!.WorldBox);
        Assert.True(boxes[2].Top < boxes[1].Y && boxes[1].Top < boxes[0].Y);
        // The long toast hasn't risen further than three toasts need.
        Assert.True(boxes[0].Y - boxes[2].Y < 3 * boxes[2].Height);
    }

    [Fact]
    public void A_sentence_stays_until_a_slow_reader_has_read_it()
    {
        ToastManager.I.Show("Merge things beside it to open it");
        _stage.Wait(3.5f);
        Assert.NotEqual("", Shown);
        _stage.Wait(1);
        Assert.Equal("", Shown);
    }

    [Fact]
    public void Without_a_queue_a_new_toast_pushes_out_the_oldest()
    {
        var folder = Directory.CreateTempSubdirectory("toasts").FullName;
        File.WriteAllText(Path.Combine(folder, "toasts.xml"), """<Node rect="stretch"><ToastManager useWaitingQueue="false" /></Node>""");
        _stage.World.Resources = _stage.World.Resources.With(folder);
        Template.Get("toasts").Instantiate(_stage.World, ToastManager.I.Node);
        Patience.Delete(folder);
        foreach (var name in "ABCD")
        {
            ToastManager.I.Show($"{name}");
            _stage.Wait(0.55f);
        }
        Assert.Equal("B C D", Shown);
        ToastManager.I.ShowTweeningToastMessage("E");
        Assert.Equal("B C D E", Shown);
    }

    [Fact]
    public void Toasts_never_lie_on_each_other_however_long_they_are()
    {
        foreach (var text in new[] { "short", string.Join(' ', Enumerable.Repeat("long", 40)), "last" })
        {
            ToastManager.I.Show(text);
            _stage.Wait(0.6f);
        }
        var boxes = Toasts.ConvertAll(toast => toast.Node.Rect!.WorldBox);
        Assert.Equal(3, boxes.Count);
        for (var i = 1; i < boxes.Count; i++) Assert.True(boxes[i].Top < boxes[i - 1].Y);
        Assert.True(boxes[1].Height > 2 * boxes[2].Height);
    }

    [Fact]
    public void Gains_push_up_a_toast_that_would_cover_them()
    {
        ToastManager.I.Show("It’s a new week!");
        _stage.Wait(0.3f);
        var place = ToastManager.I;
        place.StartRoutine(UIGains.Show(place.Node, "ui/coin", 5));
        _stage.Wait(0.4f);
        var (toast, gains) = (Toasts.Single(), _stage.World.Root.Find<UIGains>(false)!);
        Assert.True(toast.Node.Rect!.WorldBox.Y >= gains.Node.Rect!.WorldBox.Top);
    }

    /// <summary>A toast about a thing doesn't wait for others, and is replaced by the next one.</summary>
    [Theory]
    [InlineData(0.5f, 0.5f)]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    public void A_toast_about_a_thing_stands_above_it_and_inside_the_screen(float x, float y)
    {
        var screen = _stage.World.Screen.Size;
        ToastManager.I.Show("A");
        ToastManager.I.ShowTweeningToastMessageToWorldPos("B", screen / 2);
        ToastManager.I.ShowTweeningToastMessageToWorldPos("C", screen * new Vector2(x, y), ToastManager.ToastType.Warning);
        _stage.Wait(0.5f);
        Assert.Equal("A C", Shown);
        var box = Toasts[1].Node.Rect!.WorldBox;
        Assert.True(box.X >= -1 && box.Right <= screen.X + 1 && box.Y >= screen.Y * y - screen.Y / 5 && box.Top <= screen.Y + 1, $"{box}");
        _stage.Wait(2);
        Assert.Equal("", Shown);
    }

    [Fact]
    public void A_caption_without_room_beside_its_place_stands_in_the_middle()
    {
        var screen = _stage.World.Screen.Size;
        var caption = Template.Get("Tutorial/Parts/Caption").Instantiate(_stage.World, ToastManager.I.Node).Require<TweeningToastMessage>();
        caption.ShowAt(new('m', 100), ToastManager.ToastType.Message, new(300, 0));
        _stage.Wait(0.5f);
        var box = caption.Node.Rect!.WorldBox;
        Assert.True(box.X >= -1 && box.Right <= screen.X + 1, $"{box}");
        Assert.Empty(_stage.Errors);
    }

    [Fact]
    public void Clearing_the_toasts_also_drops_those_that_wait()
    {
        ToastManager.I.Show("A");
        ToastManager.I.Show("B");
        ToastManager.I.Clear();
        _stage.Wait(1);
        Assert.Equal("", Shown);
    }
}
