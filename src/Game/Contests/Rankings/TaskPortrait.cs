namespace Fernwick;

/// The face of who wants the tasks of the week.
public sealed class TaskPortrait : Component
{
    protected override void OnEnable()
    {
        if (Global.Player is not null) Node.Require<Image>().Picture = Portraits.Of(BasicMissionChain.Row.titleID);
    }
}
