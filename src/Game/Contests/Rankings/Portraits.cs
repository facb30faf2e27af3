namespace Fernwick;

/// <summary>Portraits of all players: the animal that a player has chosen, counted from 1, or else one that is computed from the player's ID. For
/// invented players it is computed from the name, so that the same name has the same face in all lists.</summary>
static class Portraits
{
    static readonly string[] _faces =
        ("badger bat bear beaver boar duck ermine fawn fox frog hedgehog lynx"
        + " mole mouse otter owl rabbit raccoon raven robin snail squirrel stag wolf").Split(' ');

    /// <summary>Writes to players who come back, together with the lamplighter.
    /// The hashes of both IDs give the same animal, so this one is fixed.</summary>
    const string Baker = "missed_you.baker.title", AnimalOfBaker = "bear";

    public static Picture Of(string? id, string? name = null, int chosen = 0) => PictureOf(SeenFaceOf(id, name, chosen));

    /// <summary>Returns the whole animal, from head to foot.</summary>
    public static Picture WholeOf(string? id) => WholeOf(SeenFaceOf(id));

    /// <summary>Returns the whole animal of a portrait.</summary>
    public static Picture WholeOf(Picture portrait) =>
        WholeOf(Math.Max(0, Array.FindIndex(_faces, face => Picture.Get($"events/avatar_{face}") == portrait)));

    /// <summary>Returns the animal of a visitor. All animals except the player's own take turns as `number` grows. `Step` keeps them from following
    /// each other in alphabetical order.</summary>
    public static Picture WholeOfGuest(int number)
    {
        const int Step = 5;
        var others = _faces.Length - 1;
        return WholeOf((FaceOf(Global.Player?.UserUID) + 1 + number % others * Step % others) % _faces.Length);
    }

    /// <summary>A golden figure of the player's animal.</summary>
    public static Picture Statue => Picture.Get($"events/visitor_{_faces[FaceOf(Global.Player?.UserUID)]}@gold");

    static Picture WholeOf(int face) => Picture.Get($"events/visitor_{_faces[face]}");
    static Picture PictureOf(int face) => Picture.Get($"events/avatar_{_faces[face]}");

    /// <summary>Returns the animal to show. If another player has the same animal as the player, the next one is shown.</summary>
    static int SeenFaceOf(string? id, string? name = null, int chosen = 0)
    {
        var face = FaceOf(id, name, chosen);
        return !IsMe(id) && Global.Player is { } me && face == FaceOf(me.UserUID) ? (face + 1) % _faces.Length : face;
    }

    static bool IsMe(string? id) => id is not null && id == Global.Player?.UserUID;

    public static int FaceOf(string? id, string? name = null, int chosen = 0)
    {
        if (IsMe(id)) chosen = Global.Player!.Contests.face;
        if (chosen > 0) return (chosen - 1) % _faces.Length;
        if (id == Baker) return Array.IndexOf(_faces, AnimalOfBaker);
        return (int)(HashOf(Competitor.IsInvented(id) && name is not null ? Names.WithoutNumber(name) : id) % (uint)_faces.Length);
    }

    /// <summary>Returns a hash that is the same on every computer.</summary>
    public static uint HashOf(string? id)
    {
        var hash = 2166136261u;
        foreach (var c in id ?? "") hash = (hash ^ c) * 16777619;
        return hash;
    }

    /// <summary>Returns portraits for players who are side by side. All are different, whatever the order,
    /// and nobody else looks like the player.</summary>
    public static Picture[] OfAll((string? ID, string? Name, int Face)[] people)
    {
        var (found, taken) = (Array.ConvertAll(people, static one => FaceOf(one.ID, one.Name, one.Face)), new HashSet<int>());
        if (Global.Player is { } me && !Array.Exists(people, static one => IsMe(one.ID))) taken.Add(FaceOf(me.UserUID));
        foreach (var i in Enumerable.Range(0, people.Length).OrderByDescending(i => IsMe(people[i].ID)).ThenByDescending(i => people[i].Face > 0)
            .ThenBy(i => Competitor.IsInvented(people[i].ID)).ThenBy(i => people[i].ID, StringComparer.Ordinal))
            while (!taken.Add(found[i]) && taken.Count < _faces.Length) found[i] = (found[i] + 1) % _faces.Length;
        return Array.ConvertAll(found, PictureOf);
    }

    /// <summary>The animal after the player's own, counted from 1 as in the record.</summary>
    public static int NextFace => (FaceOf(Global.Player!.UserUID) + 1) % _faces.Length + 1;

    public static void ChooseNext() =>
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.NickName, new Protocol_NickName.RequestParam { face = NextFace });
}
