namespace Fernwick;

/// <summary>A piece that isn't part of the picture yet, with its animations. The board decides where it goes.</summary>
public sealed class UIEpisodePuzzlePiece : Component
{
    const float Glide = 0.2f;

    Cutout _picture = null!, _shadow = null!;
    ClipPlayer _clips = null!;
    Tween _move;

    /// <summary>The cell where the piece belongs.</summary>
    public int Index { get; private set; }

    /// <summary>The cell where the piece lies.</summary>
    public int Cell { get; set; }

    /// <summary>True while the piece moves to its cell, and while it is fitted in there.</summary>
    public bool IsSettling { get; set; }

    /// <summary>True once the piece becomes part of the picture, so that it can't be taken up any more.</summary>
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

    /// <summary>Moves the piece to `place` at once, for example when it follows the finger.</summary>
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

    /// <summary>Plays the animation of a piece that is fitted in.</summary>
    public IEnumerator<Wait> ProcessInPlace()
    {
        _clips.Play("inPlace");
        while (_clips.IsPlaying) yield return Wait.NextFrame;
    }
}
