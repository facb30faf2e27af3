namespace Fernwick;

/// Lets a power-up fly in an arc to its cell.
public static class BoosterFlight
{
    /// Height of the arc, relative to the size of the power-up.
    const float Height = 2;
    const float Seconds = 0.5f;

    /// Moves a copy of `booster` to the target.
    public static IEnumerator<Wait> Fly(Node booster, Node parent, Vector2 target)
    {
        var (flying, start) = (booster.Copy(parent), booster.WorldPosition);
        var middle = (start + target) / 2 + new Vector2(0, Height * flying.Rect!.Size.Y);
        flying.Require<Image>().Picture = booster.Require<Image>().Picture;
        flying.WorldPosition = start;
        flying.Scale = Vector2.One;
        flying.Active = true;
        flying.World.Sounds.Play("sfx_common_move");
        yield return flying.MoveAlong([start, middle, target], Seconds, isWorld: true).Ease(Ease.InOutQuad);
        flying.Destroy();
    }
}
