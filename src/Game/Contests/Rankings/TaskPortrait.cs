namespace Fernwick;

/// The face of who wants the fair tasks.
public sealed class TaskPortrait : Component
{
    protected override void OnEnable()
    {
        if (Global.Player is not null) Node.Require<Image>().Picture = Portraits.Of(BasicMissionChain.Row.titleID);
    }
}
