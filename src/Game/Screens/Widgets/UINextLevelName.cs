namespace Fernwick;

/// <summary>Text of a button that leads to the card of the next level. "Play" is only on buttons that start the level.</summary>
public sealed class UINextLevelName : Component
{
    protected override void OnEnable() => Node.Require<Text>().Value = PrePlay.NextLevelName;
}
