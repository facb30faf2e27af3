namespace Fernwick;

/// A piece that isn't in its place yet. It knows how it is held, laid down and fitted in; where it belongs is the board's business.
public sealed class UIEpisodePuzzlePiece : Component
{
    const float Glide = 0.2f;

    /// Loose pieces lie askew, one to the left and the next to the right: nobody takes them for a part of the picture.
    const float Tilt = 9, TiltSeconds = 0.09f;

    Cutout _picture = null!, _shadow = null!;
    ClipPlayer _clips = null!;
    Tween _move;

    /// The cell that it belongs into.
    public int Index { get; private set; }

    /// The cell that it lies in.
    public int Cell { get; set; }

    /// On its way there, or still shown when it has found its place.
    public bool IsSettling { get; set; }

    public bool IsInPlace => Cell == Index;

    public void Init(int index, Picture picture, JigsawCut cut)
    {
        Index = index;
        _picture.Outline = _shadow.Outline = cut.GetOutline(index);
        (_picture.Picture, _picture.Whole) = (picture, cut.GetWhole(index));
        Node.Rotation = Askew;
    }

    float Askew => Index % 2 == 0 ? Tilt : -Tilt;

    public void Lift()
    {
        Node.Index = Node.Parent!.Children.Length - 1;
        Node.RotateTo(0, TiltSeconds);
        _clips.Play("lift");
    }

    /// Follows the hand.
    public void Hold(Vector2 place)
    {
        _move.Kill();
        Node.Position = place;
    }

    public Tween MoveTo(Vector2 place)
    {
        _move.Kill();
        return _move = Node.MoveTo(place, Glide).Ease(Ease.OutQuad);
    }

    public void LayDown()
    {
        Node.RotateTo(Askew, TiltSeconds);
        _clips.Play("layDown");
    }

    /// It has found its place.
    public IEnumerator<Wait> ProcessInPlace()
    {
        _clips.Play("inPlace");
        while (_clips.IsPlaying) yield return Wait.NextFrame;
    }
}
