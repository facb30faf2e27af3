namespace Fernwick;

/// Nobody who was invented bears the name of somebody else in the same contest, and never the player's.
static class Names
{
    public static string[] OfAll((string? ID, string? Name)[] people)
    {
        var (found, taken) = (Array.ConvertAll(people, static one => one.Name ?? ""), new HashSet<string>(StringComparer.OrdinalIgnoreCase));
        taken.Add(Global.Player?.Contests.nickName ?? "");
        // The same ones keep their names, whoever leads.
        foreach (var i in Enumerable.Range(0, people.Length).OrderBy(i => Competitor.IsInvented(people[i].ID))
            .ThenBy(i => people[i].ID, StringComparer.Ordinal))
        {
            if (taken.Add(found[i]) || !Competitor.IsInvented(people[i].ID)) continue;
            var (name, number) = (found[i].TrimEnd([.. "0123456789"]), Portraits.HashOf(people[i].ID) % 98);
            do found[i] = $"{name}{2 + number++ % 98}"; while (!taken.Add(found[i]));
        }
        return found;
    }
}
