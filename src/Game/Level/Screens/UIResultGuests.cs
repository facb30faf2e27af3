namespace Fernwick;

/// <summary>Visitors who celebrate a win beside the host, no two of them alike. First come those who have asked for something that the level has
/// brought; they are larger if their wish is fulfilled. Then come rivals from the league, with name and place, and then strangers in turn.</summary>
public sealed class UIResultGuests : Component
{
    const float SizeOfGlad = 1.2f;

    readonly record struct Guest(Picture Picture, ALevelProgress.State? Asker = null, RankingRow? Rival = null);

    readonly List<Image> _guests = [], _things = [];
    readonly List<Node> _feasts = [];
    readonly List<Text> _names = [], _places = [];

    /// <summary>`player`: null if no rivals should come.</summary>
    public void SetInfo(int level, List<ALevelProgress.State> helped, PlayerView? player)
    {
        var rivals = player is null ? [] : ForestLeagueStandings.GetGuests(player, level);
        // If two of these visitors have the same face, one of them gets the next free face.
        var faces = Portraits.OfAll([.. helped.Select(static asker => ((string?)asker.AskedBy, (string?)null, 0))]);
        Guest[] guests =
        [
            .. helped.Zip(faces, static (asker, face) => new Guest(Portraits.WholeOf(face), asker))
                .Concat(rivals.Select(static rival => new Guest(Portraits.WholeOf(rival.Portrait), Rival: rival)))
                .Concat(Enumerable.Range(level * _guests.Count, 2 * _guests.Count).Select(static number => new Guest(Portraits.WholeOfGuest(number))))
                .DistinctBy(static guest => guest.Picture).Take(_guests.Count),
        ];
        for (var i = 0; i < guests.Length; i++)
        {
            var (picture, asker, rival) = guests[i];
            _guests[i].Picture = picture;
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
