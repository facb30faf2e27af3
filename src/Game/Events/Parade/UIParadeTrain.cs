namespace Fernwick;

/// <summary>The whole parade: a drum, the opened wagons with a rider on each, and those that are still closed.</summary>
public sealed class UIParadeTrain : Component
{
    /// <summary>Degrees that a wheel turns for each unit of the way.</summary>
    const float Turn = 3.4f;

    Template _wagon = null!;
    float _between = 150;

    /// <summary>Pictures of the riders, who take turns.</summary>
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

    /// <summary>Moves the parade from one side to the other. If no wagon is closed, the last one is celebrated.</summary>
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

    /// <summary>Moves the parade in from the right to its place.</summary>
    public void Arrive(float way, float seconds)
    {
        World.Sounds.Play("sfx_neverEndingParade_march");
        Node.Rect!.AnchoredPosition += new Vector2(way, 0);
        Roll(way, seconds).Id(this).Ease(Ease.OutQuad);
    }

    /// <summary>Celebrates the wagon that was opened last.</summary>
    public void CheerLast()
    {
        if (_wagons.FindLast(static wagon => wagon.Child("open")!.Active) is { } last) AFairKeepsake.Cheer(last);
    }

    /// <summary>Moves the parade to the left, with turning wheels.</summary>
    Tween Roll(float distance, float seconds)
    {
        foreach (var wheel in _wagons.SelectMany(static wagon => new[] { wagon.Child("left")!, wagon.Child("right")! }))
            wheel.RotateTo(distance * Turn, seconds).Ease(Ease.Linear);
        return Node.MoveAnchoredTo(Node.Rect!.AnchoredPosition - new Vector2(distance, 0), seconds).Ease(Ease.Linear);
    }
}
