namespace Fernwick;

/// Portrait of the visitor who asks for the fair tasks, or the whole figure, which can hold what was gathered.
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
