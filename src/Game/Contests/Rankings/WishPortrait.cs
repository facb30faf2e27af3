namespace Fernwick;

/// The face of whose wish of the day it is: the same that writes to the inbox when it has come true.
public sealed class WishPortrait : Component
{
    protected override void OnEnable()
    {
        if (Global.Player?.Wish is { } wish) Node.Require<Image>().Picture = Portraits.Of(DataManager.I.GetMissionData(wish.ID)?.SenderID);
    }
}
