namespace Fernwick;

/// Nobody who was invented is called like somebody else in the same list, and never like the player, not even with another number. Nor does anybody
/// bear the name that was ready for the player, who may have taken another one.
static class Names
{
    /// The same ones keep their names, whoever leads.
    public static string[] OfAll((string? ID, string? Name)[] people)
    {
        var (found, taken) = (Array.ConvertAll(people, static one => one.Name ?? ""), FindPlayersOwn());
        foreach (var i in Enumerable.Range(0, people.Length).OrderBy(i => Competitor.IsInvented(people[i].ID))
            .ThenBy(i => people[i].ID, StringComparer.Ordinal))
        {
            var word = WithoutNumber(found[i]);
            if (taken.Add(word) || !Competitor.IsInvented(people[i].ID)) continue;
            // There are more names than places in any list. Who else is in it hardly ever changes the choice.
            var other = AllFor(people[i].ID).FirstOrDefault(name => !taken.Contains(name), "?");
            taken.Add(other);
            found[i] = other + found[i][word.Length..];
        }
        return found;
    }

    /// Whoever was invented joins a contest under a name whose face nobody there has: so it can be the same one in all lists.
    public static void Introduce(List<Competitor> joining, List<Competitor> present)
    {
        var (own, faces) = (FindPlayersOwn(), new HashSet<int> { Portraits.FaceOf(Global.Player?.UserUID) });
        foreach (var one in present.Concat(joining.FindAll(static one => !one.IsInvented()))) faces.Add(FaceOf(one, one.nickName));
        foreach (var one in joining.FindAll(static one => one.IsInvented()))
        {
            var (name, word) = (one.nickName ?? "", WithoutNumber(one.nickName ?? ""));
            one.nickName = AllFor(one.GetID()).Prepend(word).FirstOrDefault(other => !own.Contains(other) && faces.Add(FaceOf(one, other)), word)
                + name[word.Length..];
        }

        static int FaceOf(Competitor one, string? name) => Portraits.FaceOf(one.GetID(), name, one.face);
    }

    /// What somebody could be called who has no name yet, in the player's language. Its number is there for the others who like it, too.
    public static string ReadyFor(string? userID)
    {
        var (names, luck) = (StringDataManager.I.GetString("multiplay_nickname.ready").Split(", "), Portraits.HashOf(userID));
        return $"{names[luck % names.Length]}{2 + luck / names.Length % 98}";
    }

    public static string WithoutNumber(string name) => name.TrimEnd([.. "0123456789 "]);

    static HashSet<string> FindPlayersOwn()
    {
        var own = new HashSet<string>(StringComparer.OrdinalIgnoreCase);
        if (Global.Player is { } player) own.UnionWith([WithoutNumber(player.Contests.nickName ?? ""), WithoutNumber(ReadyFor(player.UserUID))]);
        return own;
    }

    /// Each begins elsewhere.
    static IEnumerable<string> AllFor(string? id)
    {
        var (names, luck) = (DataManager.I.GetMultiPlayFakeUserDataList(), Portraits.HashOf(id));
        return Enumerable.Range(0, names.Count).Select(i => WithoutNumber(names[(int)((luck + i) % names.Count)].nickName));
    }
}
