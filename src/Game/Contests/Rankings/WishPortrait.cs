namespace Fernwick;

/// <summary>Picture of the visitor who has the wish of the day, and who later thanks the player in the inbox:
/// a portrait, or the whole animal if `_isWhole` is true.</summary>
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
