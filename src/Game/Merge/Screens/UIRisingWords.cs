namespace Fernwick;

/// Words about a single thing, or what it has brought. They rise from its place, and go.
public sealed class UIRisingWords : Component
{
    const float Margin = 24;

    Text _text = null!;

    /// place: of the screens. Near the window's edge they stand as far in as they need to be read.
    public static void Show(string words, Vector2 place)
    {
        var shown = Show("RisingWords", words, place);
        shown.StartRoutine(shown.Pass());
    }

    public static void ShowCoins(int count, Vector2 place) => Show("RisingCoins", $"+{count}", place);

    /// What a tap has cost.
    public static void ShowEnergy(int count, Vector2 place) => Show("RisingEnergy", $"−{count}", place);

    static UIRisingWords Show(string template, string words, Vector2 place)
    {
        var world = World.Current;
        var shown = Template.Get($"UI/Screens/Merge/{template}").Instantiate(world, UIManager.I.EffectParent).Require<UIRisingWords>();
        shown._text.Value = words;
        var (half, width) = ((shown._text.Measure(shown.Node.Rect!.Size.X).X / 2 + Margin) * UIManager.I.Canvas.Node.Scale.X, world.Screen.Size.X);
        shown.Node.WorldPosition = place with { X = half * 2 > width ? width / 2 : Math.Clamp(place.X, half, width - half) };
        return shown;
    }

    /// The longer they are, the slower.
    IEnumerator<Wait> Pass()
    {
        var rise = Node.Find<ClipPlayer>()!;
        rise.Speed = rise.LengthOf() / Reading.SecondsFor(_text.Value);
        while (rise.IsPlaying) yield return Wait.NextFrame;
        Node.Destroy();
    }
}
