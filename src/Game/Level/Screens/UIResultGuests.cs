namespace Fernwick;

/// Visitors who celebrate a win beside the host: others each time, until all have been there.
public sealed class UIResultGuests : Component
{
    readonly List<Image> _guests = [];

    public void SetInfo(int level)
    {
        for (var i = 0; i < _guests.Count; i++) _guests[i].Picture = Portraits.WholeOfGuest(level * _guests.Count + i);
    }
}
