namespace Fernwick;

/// Nobody who was invented is called like somebody else in the same list, and never like the player, not even with another number. Nor does anybody
/// bear the name that was ready for the player, who may have taken another one.
static class Names
{
    /// The same ones keep their names, whoever leads.
    public static string[] OfAll((string? ID, string? Name)[] people)
    {
        var (found, taken) = (Array.ConvertAll(people, static one => one.Name ?? ""), new HashSet<string>(StringComparer.OrdinalIgnoreCase));
        if (Global.Player is { } player) taken.UnionWith([WithoutNumber(player.Contests.nickName ?? ""), WithoutNumber(ReadyFor(player.UserUID))]);
        foreach (var i in Enumerable.Range(0, people.Length).OrderBy(i => Competitor.IsInvented(people[i].ID))
            .ThenBy(i => people[i].ID, StringComparer.Ordinal))
        {
            var word = WithoutNumber(found[i]);
            if (taken.Add(word) || !Competitor.IsInvented(people[i].ID)) continue;
            var other = FindOther(taken, Portraits.HashOf(people[i].ID));
            taken.Add(other);
            found[i] = other + found[i][word.Length..];
        }
        return found;
    }

    /// What somebody could be called who has no name yet, in the player's language. Its number is there for the others who like it, too.
    public static string ReadyFor(string? userID)
    {
        var (names, luck) = (StringDataManager.I.GetString("multiplay_nickname.ready").Split(", "), Portraits.HashOf(userID));
        return $"{names[luck % names.Length]}{2 + luck / names.Length % 98}";
    }

    static string WithoutNumber(string name) => name.TrimEnd([.. "0123456789 "]);

    /// There are more names than places in any list. Who else is in it hardly ever changes the choice.
    static string FindOther(HashSet<string> taken, uint luck)
    {
        var names = DataManager.I.GetMultiPlayFakeUserDataList();
        return Enumerable.Range(0, names.Count).Select(i => WithoutNumber(names[(int)((luck + i) % names.Count)].nickName))
            .FirstOrDefault(name => !taken.Contains(name), "?");
    }
}
