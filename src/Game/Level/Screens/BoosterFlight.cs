namespace Fernwick;

/// <summary>Lets a power-up fly in an arc to its cell.</summary>
public static class BoosterFlight
{
    /// <summary>Height of the arc, relative to the size of the power-up.</summary>
    const float Height = 2;
    const float Seconds = 0.5f;

    /// <summary>Moves a copy of `booster` to the target.</summary>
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
