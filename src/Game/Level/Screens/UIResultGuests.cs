namespace Fernwick;

/// Visitors who celebrate a win beside the host. Whoever has asked for something that the level brought comes with it, and is beside themselves when
/// that was all they wanted. Else there are others each time, until all have been there.
public sealed class UIResultGuests : Component
{
    const float SizeOfGlad = 1.2f;

    readonly List<Image> _guests = [], _things = [];
    readonly List<Node> _feasts = [];

    public void SetInfo(int level, List<ALevelProgress.State> helped)
    {
        for (var i = 0; i < _guests.Count; i++)
        {
            var (isHelped, state) = (i < helped.Count, helped.ElementAtOrDefault(i));
            _guests[i].Picture = isHelped ? Portraits.WholeOf(state.AskedBy) : Portraits.WholeOfGuest(level * _guests.Count + i);
            (_things[i].Node.Active, _feasts[i].Active) = (isHelped, isHelped && state.IsDone);
            if (isHelped) _things[i].Picture = state.Gathered;
            _guests[i].Node.Scale = new(isHelped && state.IsDone ? SizeOfGlad : 1);
        }
    }
}
