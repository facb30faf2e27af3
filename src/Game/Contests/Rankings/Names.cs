namespace Fernwick;

/// Nobody who was invented is called like somebody else in the same list, and never like the player, not even with another number.
static class Names
{
    /// The same ones keep their names, whoever leads.
    public static string[] OfAll((string? ID, string? Name)[] people)
    {
        var (found, taken) = (Array.ConvertAll(people, static one => one.Name ?? ""), new HashSet<string>(StringComparer.OrdinalIgnoreCase));
        if (Global.Player?.Contests.nickName is { Length: > 0 } own) taken.Add(WithoutNumber(own));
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

    static string WithoutNumber(string name) => name.TrimEnd([.. "0123456789 "]);

    /// There are more names than places in any list. Who else is in it hardly ever changes the choice.
    static string FindOther(HashSet<string> taken, uint luck)
    {
        var names = DataManager.I.GetMultiPlayFakeUserDataList();
        return Enumerable.Range(0, names.Count).Select(i => WithoutNumber(names[(int)((luck + i) % names.Count)].nickName))
            .FirstOrDefault(name => !taken.Contains(name), "?");
    }
}
