namespace Fernwick;

/// <summary>Makes the names in a list different. An invented player never has the name of anybody else in the list, of the player, or the one that
/// was suggested to the player, not even with another number.</summary>
static class Names
{
    /// <summary>Returns the names to show. They depend on who is in the list, but not on the order.</summary>
    public static string[] OfAll((string? ID, string? Name)[] people)
    {
        var (found, taken) = (Array.ConvertAll(people, static one => one.Name ?? ""), FindPlayersOwn());
        foreach (var i in Enumerable.Range(0, people.Length).OrderBy(i => Competitor.IsInvented(people[i].ID))
            .ThenBy(i => people[i].ID, StringComparer.Ordinal))
        {
            var word = WithoutNumber(found[i]);
            if (taken.Add(word) || !Competitor.IsInvented(people[i].ID)) continue;
            // No list has more players than there are names. Each player's search begins at another name, so the others in the list hardly ever
            // change the choice.
            var other = AllFor(people[i].ID).FirstOrDefault(name => !taken.Contains(name), "?");
            taken.Add(other);
            found[i] = other + found[i][word.Length..];
        }
        return found;
    }

    /// <summary>Changes the names of invented players who join a contest, until nobody there has the same face.
    /// So they keep name and face in all lists.</summary>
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

    /// <summary>Returns a suggestion for the player's name, in the player's language. Others may like the same name, so it has a number.</summary>
    public static string ReadyFor(string? userID)
    {
        var (names, luck) = (StringDataManager.I.GetString("multiplay_nickname.ready").Split(", "), Portraits.HashOf(userID));
        var name = names[luck % names.Length];
        var numbers = name.Length + 3 <= ConstDataManager.I.Data.nickNameMaxLength ? 1000 : 100;
        return $"{name}{2 + luck / names.Length % (numbers - 2)}";
    }

    public static string WithoutNumber(string name) => name.TrimEnd([.. "0123456789 "]);

    static HashSet<string> FindPlayersOwn()
    {
        var own = new HashSet<string>(StringComparer.OrdinalIgnoreCase);
        if (Global.Player is { } player) own.UnionWith([WithoutNumber(player.Contests.nickName ?? ""), WithoutNumber(ReadyFor(player.UserUID))]);
        return own;
    }

    /// <summary>Returns all names. The first one depends on the ID.</summary>
    static IEnumerable<string> AllFor(string? id)
    {
        var (names, luck) = (DataManager.I.GetMultiPlayFakeUserDataList(), Portraits.HashOf(id));
        return Enumerable.Range(0, names.Count).Select(i => WithoutNumber(names[(int)((luck + i) % names.Count)].nickName));
    }
}
