namespace Fernwick;

/// Visitors who celebrate a win beside the host. Whoever has asked for something that the level brought comes with it, and is beside themselves when
/// that was all they wanted. Then come others of the player's league, with name and place, and else strangers in turn.
public sealed class UIResultGuests : Component
{
    const float SizeOfGlad = 1.2f;

    readonly List<Image> _guests = [], _things = [];
    readonly List<Node> _feasts = [];
    readonly List<Text> _names = [], _places = [];

    /// Without a player nobody comes from the league.
    public void SetInfo(int level, List<ALevelProgress.State> helped, PlayerView? player)
    {
        var rivals = player is null ? [] : ForestLeagueStandings.GetGuests(player, level);
        for (var i = 0; i < _guests.Count; i++)
        {
            ALevelProgress.State? asker = i < helped.Count ? helped[i] : null;
            var rival = asker is null ? rivals.ElementAtOrDefault(i - helped.Count) : null;
            _guests[i].Picture = asker is { AskedBy: var id } ? Portraits.WholeOf(id)
                : rival is not null ? Portraits.WholeOf(rival.Portrait) : Portraits.WholeOfGuest(level * _guests.Count + i);
            ShowThanks(i, asker);
            _names[i].Value = rival?.NickName ?? "";
            _places[i].Node.Parent!.Active = rival is not null;
            _places[i].SetNumber(rival?.Rank ?? 0);
        }
    }

    void ShowThanks(int guest, ALevelProgress.State? asker)
    {
        var isGlad = asker is { IsDone: true };
        (_things[guest].Node.Active, _feasts[guest].Active) = (asker is not null, isGlad);
        if (asker is { Gathered: var thing }) _things[guest].Picture = thing;
        _guests[guest].Node.Scale = new(isGlad ? SizeOfGlad : 1);
    }
}
