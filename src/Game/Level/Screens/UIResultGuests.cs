namespace Fernwick;

/// Visitors who celebrate a win beside the host, others each time, until all have been there. Those of the player's league come with name and place.
public sealed class UIResultGuests : Component
{
    readonly List<Image> _guests = [];
    readonly List<Text> _names = [], _places = [];

    public void SetInfo(int level, PlayerView? player)
    {
        var known = player is null ? [] : ForestLeagueStandings.GetGuests(player, level);
        for (var i = 0; i < _guests.Count; i++)
        {
            var rival = known.ElementAtOrDefault(i);
            _guests[i].Picture = rival is null ? Portraits.WholeOfGuest(level * _guests.Count + i) : Portraits.WholeOf(rival.Portrait);
            _names[i].Value = rival?.NickName ?? "";
            _places[i].Node.Parent!.Active = rival is not null;
            _places[i].SetNumber(rival?.Rank ?? 0);
        }
    }
}
