namespace Fernwick;

/// Everybody has a face: the animal that they have chosen, counted from 1, or else always the same one. That of invented players goes with their
/// name: who is called the same in two lists is the same one to everybody who reads them.
static class Portraits
{
    static readonly string[] faces =
        ("badger bat bear beaver boar duck ermine fawn fox frog hedgehog lynx"
        + " mole mouse otter owl rabbit raccoon raven robin snail squirrel stag wolf").Split(' ');

    public static Picture Of(string? id, string? name = null, int chosen = 0) => PictureOf(SeenFaceOf(id, name, chosen));

    /// From head to foot.
    public static Picture WholeOf(string? id) => WholeOf(SeenFaceOf(id));

    /// The same animal as in a portrait.
    public static Picture WholeOf(Picture portrait) =>
        WholeOf(Math.Max(0, Array.FindIndex(faces, face => Picture.Get($"events/avatar_{face}") == portrait)));

    /// All come by in turn, but for the player's own, and neighbours in the alphabet not one after the other.
    public static Picture WholeOfGuest(int number)
    {
        const int Step = 5;
        var others = faces.Length - 1;
        return WholeOf((FaceOf(Global.Player?.UserUID) + 1 + number % others * Step % others) % faces.Length);
    }

    /// The player's own, in gold.
    public static Picture Statue => Picture.Get($"events/visitor_{faces[FaceOf(Global.Player?.UserUID)]}@gold");

    static Picture WholeOf(int face) => Picture.Get($"events/visitor_{faces[face]}");
    static Picture PictureOf(int face) => Picture.Get($"events/avatar_{faces[face]}");

    /// Nobody else looks like the player.
    static int SeenFaceOf(string? id, string? name = null, int chosen = 0)
    {
        var face = FaceOf(id, name, chosen);
        return !IsMe(id) && Global.Player is { } me && face == FaceOf(me.UserUID) ? (face + 1) % faces.Length : face;
    }

    static bool IsMe(string? id) => id is not null && id == Global.Player?.UserUID;

    public static int FaceOf(string? id, string? name = null, int chosen = 0)
    {
        if (IsMe(id)) chosen = Global.Player!.Contests.face;
        if (chosen > 0) return (chosen - 1) % faces.Length;
        return (int)(HashOf(Competitor.IsInvented(id) && name is not null ? Names.WithoutNumber(name) : id) % (uint)faces.Length);
    }

    /// The same on every computer.
    public static uint HashOf(string? id)
    {
        var hash = 2166136261u;
        foreach (var c in id ?? "") hash = (hash ^ c) * 16777619;
        return hash;
    }

    /// Those who stand side by side look different, whoever leads; and nobody looks like the player.
    public static Picture[] OfAll((string? ID, string? Name, int Face)[] people)
    {
        var (found, taken) = (Array.ConvertAll(people, static one => FaceOf(one.ID, one.Name, one.Face)), new HashSet<int>());
        if (Global.Player is { } me && !Array.Exists(people, static one => IsMe(one.ID))) taken.Add(FaceOf(me.UserUID));
        foreach (var i in Enumerable.Range(0, people.Length).OrderByDescending(i => IsMe(people[i].ID)).ThenByDescending(i => people[i].Face > 0)
            .ThenBy(i => Competitor.IsInvented(people[i].ID)).ThenBy(i => people[i].ID, StringComparer.Ordinal))
            while (!taken.Add(found[i]) && taken.Count < faces.Length) found[i] = (found[i] + 1) % faces.Length;
        return Array.ConvertAll(found, PictureOf);
    }

    /// The one after the player's own, as the record notes it.
    public static int NextFace => (FaceOf(Global.Player!.UserUID) + 1) % faces.Length + 1;

    public static void ChooseNext() =>
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.NickName, new Protocol_NickName.RequestParam { face = NextFace });
}
