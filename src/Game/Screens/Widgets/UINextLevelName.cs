namespace Fernwick;

/// On a button that leads to the card of the next level. "Play" stands only where the level begins.
public sealed class UINextLevelName : Component
{
    protected override void OnEnable() => Node.Require<Text>().Value = PrePlay.NextLevelName;
}
