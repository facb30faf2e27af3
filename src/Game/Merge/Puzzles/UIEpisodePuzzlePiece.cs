namespace Fernwick;

/// A piece that isn't in its place yet. It knows how it is held, laid down and fitted in; where it belongs is the board's business.
public sealed class UIEpisodePuzzlePiece : Component
{
    const float Glide = 0.24f, ScaleSeconds = 0.12f;

    Cutout _picture = null!, _shadow = null!;
    ClipPlayer _clips = null!;
    Tween _move, _scaling;
    float _scaleInTray;

    /// The cell that it belongs into.
    public int Index { get; private set; }
    public Vector2 PlaceInTray { get; private set; }

    /// On its way into the picture, or still shown when it has found its place.
    public bool IsSettling { get; set; }

    public void Init(int index, Picture picture, JigsawCut cut)
    {
        Index = index;
        _picture.Outline = _shadow.Outline = cut.GetOutline(index);
        (_picture.Picture, _picture.Whole) = (picture, cut.GetWhole(index));
    }

    public void PutInto(Vector2 placeInTray, float scale)
    {
        (PlaceInTray, _scaleInTray) = (placeInTray, scale);
        (Node.Position, Node.Scale) = (placeInTray, new(scale));
    }

    /// In the tray, where nobody has seen it yet.
    public void Appear()
    {
        (Node.Active, Node.Scale) = (true, Vector2.Zero);
        ScaleTo(_scaleInTray).Ease(Ease.OutBack);
    }

    Tween ScaleTo(float scale)
    {
        _scaling.Kill();
        return _scaling = Node.ScaleTo(scale, ScaleSeconds);
    }

    public void Lift()
    {
        Node.Index = Node.Parent!.Children.Length - 1;
        ScaleTo(1);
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
        MoveTo(PlaceInTray);
        ScaleTo(_scaleInTray);
        _clips.Play("layDown");
    }

    /// It has found its place.
    public IEnumerator<Wait> ProcessInPlace()
    {
        _clips.Play("inPlace");
        while (_clips.IsPlaying) yield return Wait.NextFrame;
    }
}
