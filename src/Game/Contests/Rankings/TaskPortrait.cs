namespace Fernwick;

/// <summary>Picture of the visitor who asks for the fair tasks: a portrait, or the whole animal if `_isWhole` is true.</summary>
public sealed class TaskPortrait : Component
{
    bool _isWhole = false;

    protected override void OnEnable()
    {
        if (Global.Player is null) return;
        var asker = BasicMissionChain.Row.titleID;
        Node.Require<Image>().Picture = _isWhole ? Portraits.WholeOf(asker) : Portraits.Of(asker);
    }
}
