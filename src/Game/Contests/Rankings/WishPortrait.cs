namespace Fernwick;

/// The face of whose wish of the day it is: the same that writes to the inbox when it has come true. Or all of them, to hold what was wished for.
public sealed class WishPortrait : Component
{
    bool _isWhole = false;

    protected override void OnEnable()
    {
        if (Global.Player?.Wish is not { } wish) return;
        var sender = DataManager.I.GetMissionData(wish.ID)?.SenderID;
        Node.Require<Image>().Picture = _isWhole ? Portraits.WholeOf(sender) : Portraits.Of(sender);
    }
}
