namespace Fernwick;

/// The sheet of a popup, as long as what it shows just now.
public sealed class UIPanel : Component
{
    Vector2 _size, _position;

    void OnSound(string name) => World.Sounds.Play(name);

    protected override void OnCreate() => (_size, _position) = (Node.Rect!.SizeDelta, Node.Rect.AnchoredPosition);

    /// Longer than it was authored by so much; below 0 shorter. It also moves down as a whole, if it has to.
    public void Stretch(float length, float down = 0) =>
        (Node.Rect!.SizeDelta, Node.Rect.AnchoredPosition) = (_size + new Vector2(0, length), _position - new Vector2(0, down));
}
