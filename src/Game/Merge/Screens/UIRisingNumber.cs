namespace Fernwick;

/// <summary>A number of coins or energy that rises from a place and disappears.</summary>
public sealed class UIRisingNumber : Component
{
    const float Margin = 24;

    Text _text = null!;

    public static void ShowCoins(int count, Vector2 place) => Show("RisingCoins", $"+{count}", place);

    /// <summary>Shows energy that was spent.</summary>
    public static void ShowEnergy(int count, Vector2 place) => Show("RisingEnergy", $"−{count}", place);

    /// <summary>`place`: point in the space of the screens. Near the edge of the window the number moves inward, so that it can be read.</summary>
    static void Show(string template, string number, Vector2 place)
    {
        var world = World.Current;
        var shown = Template.Get($"UI/Screens/Merge/{template}").Instantiate(world, UIManager.I.EffectParent).Require<UIRisingNumber>();
        shown._text.Value = number;
        var (half, width) = ((shown._text.Measure(shown.Node.Rect!.Size.X).X / 2 + Margin) * UIManager.I.Canvas.Node.Scale.X, world.Screen.Size.X);
        shown.Node.WorldPosition = place with { X = half * 2 > width ? width / 2 : Math.Clamp(place.X, half, width - half) };
    }
}
