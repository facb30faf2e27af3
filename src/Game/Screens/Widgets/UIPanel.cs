namespace Fernwick;

/// The sheet of a popup, as long as what it shows just now.
public sealed class UIPanel : Component
{
    Vector2 _size;

    void OnSound(string name) => World.Sounds.Play(name);

    protected override void OnCreate() => _size = Node.Rect!.SizeDelta;

    /// Longer than it was authored by so much; below 0 shorter.
    public void Stretch(float length) => Node.Rect!.SizeDelta = _size + new Vector2(0, length);
}
