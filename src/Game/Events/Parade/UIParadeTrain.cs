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

    /// The one that was opened just now.
    public void CheerLast()
    {
        if (_wagons.FindLast(static wagon => wagon.Child("open")!.Active) is { } last) AFairKeepsake.Cheer(last);
    }

    /// To the left, behind the drum.
    public Tween Roll(float distance, float seconds)
    {
        foreach (var wheel in _wagons.SelectMany(static wagon => new[] { wagon.Child("left")!, wagon.Child("right")! }))
            wheel.RotateTo(distance * Turn, seconds).Ease(Ease.Linear);
        return Node.MoveAnchoredTo(Node.Rect!.AnchoredPosition - new Vector2(distance, 0), seconds).Ease(Ease.Linear);
    }
}
