namespace Fernwick;

/// The parade as long as it is: behind the drum the wagons that were opened, each with somebody on it, and those that are still to come.
public sealed class UIParadeTrain : Component
{
    /// Of a wheel, in degrees for each unit of the way.
    const float Turn = 3.4f;

    Template _wagon = null!;
    float _between = 150;

    /// They take turns.
    readonly List<Picture> _riders = [];
    readonly List<Node> _wagons = [];

    public void SetInfo(int opened, int all)
    {
        foreach (var wagon in _wagons) wagon.Destroy();
        _wagons.Clear();
        for (var i = 0; i < all; i++)
        {
            var wagon = _wagon.Instantiate(World, Node);
            wagon.Rect!.AnchoredPosition += new Vector2(_between * i, 0);
            (wagon.Child("open")!.Active, wagon.Child("closed")!.Active) = (i < opened, i >= opened);
            wagon.Child("open")!.Child("rider")!.Require<Image>().Picture = _riders[i % _riders.Count];
            _wagons.Add(wagon);
        }
    }

    /// With its drum, from one side, where nobody sees it, to the other. The last wagon is cheered at, if it is open.
    public void Pass(int opened, int closed, float way, float seconds)
    {
        World.Tweens.Kill(this, complete: true);
        Node.Active = true;
        SetInfo(opened, opened + closed);
        Node.Rect!.AnchoredPosition = new(way / 2, 0);
        World.Sounds.Play("sfx_neverEndingParade_march");
        Roll(way, seconds).Id(this).OnComplete(() => Node.Active = false);
        if (closed == 0) Node.Sequence().Id(this).AppendWait(seconds / 2).Append(CheerLast);
    }

    /// From the right to where it stands.
    public void Arrive(float way, float seconds)
    {
        World.Sounds.Play("sfx_neverEndingParade_march");
        Node.Rect!.AnchoredPosition += new Vector2(way, 0);
        Roll(way, seconds).Id(this).Ease(Ease.OutQuad);
    }

    /// The one that was opened just now.
    public void CheerLast()
    {
        if (_wagons.FindLast(static wagon => wagon.Child("open")!.Active) is { } last) AFairKeepsake.Cheer(last);
    }

    /// To the left, behind the drum.
    Tween Roll(float distance, float seconds)
    {
        foreach (var wheel in _wagons.SelectMany(static wagon => new[] { wagon.Child("left")!, wagon.Child("right")! }))
            wheel.RotateTo(distance * Turn, seconds).Ease(Ease.Linear);
        return Node.MoveAnchoredTo(Node.Rect!.AnchoredPosition - new Vector2(distance, 0), seconds).Ease(Ease.Linear);
    }
}
