namespace Fernwick;

/// A piece that isn't in its place yet. It knows how it is held, laid down and fitted in; where it belongs is the board's business.
public sealed class UIEpisodePuzzlePiece : Component
{
    const float Glide = 0.2f;

    Cutout _picture = null!, _shadow = null!;
    ClipPlayer _clips = null!;
    Tween _move;

    /// The cell that it belongs into.
    public int Index { get; private set; }

    /// The cell that it lies in.
    public int Cell { get; set; }

    /// On its way there, or still shown when it has found its place.
    public bool IsSettling { get; set; }

    /// It becomes a part of the picture, and no hand can take it any more.
    public bool IsFitting { get; set; }

    public void Init(int index, Picture picture, JigsawCut cut)
    {
        Index = index;
        _picture.Outline = _shadow.Outline = cut.GetOutline(index);
        (_picture.Picture, _picture.Whole) = (picture, cut.GetWhole(index));
    }

    public void Lift()
    {
        Node.Index = Node.Parent!.Children.Length - 1;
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

    public void LayDown() => _clips.Play("layDown");

    /// It has found its place.
    public IEnumerator<Wait> ProcessInPlace()
    {
        _clips.Play("inPlace");
        while (_clips.IsPlaying) yield return Wait.NextFrame;
    }
}
