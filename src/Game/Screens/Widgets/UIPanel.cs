namespace Fernwick;

/// <summary>The sheet of a popup, which can be made longer or shorter than its template.</summary>
public sealed class UIPanel : Component
{
    Vector2 _size, _position;

    void OnSound(string name) => World.Sounds.Play(name);

    protected override void OnCreate() => (_size, _position) = (Node.Rect!.SizeDelta, Node.Rect.AnchoredPosition);

    /// <summary>Sets how much longer the sheet is than in its template; negative for shorter. `down` moves the whole sheet.</summary>
    public void Stretch(float length, float down = 0) =>
        (Node.Rect!.SizeDelta, Node.Rect.AnchoredPosition) = (_size + new Vector2(0, length), _position - new Vector2(0, down));
}
