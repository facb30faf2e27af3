namespace Fernwick;

/// Nobody who was invented is called like somebody else in the same list, and never like the player, not even with another number.
static class Names
{
    /// The same ones keep their names, whoever leads.
    public static string[] OfAll((string? ID, string? Name)[] people)
    {
        var (found, taken) = (Array.ConvertAll(people, static one => one.Name ?? ""), new HashSet<string>(StringComparer.OrdinalIgnoreCase));
        foreach (var i in Enumerable.Range(0, people.Length).OrderBy(i => Competitor.IsInvented(people[i].ID))
            .ThenBy(i => people[i].ID, StringComparer.Ordinal))
        {
            if (!Competitor.IsInvented(people[i].ID))
            {
                taken.Add(found[i]);
                continue;
            }
            var luck = Portraits.HashOf(people[i].ID);
            if (IsPlayers(found[i])) found[i] = FindOther(luck);
            var (name, number) = (WithoutNumber(found[i]), 2 + luck % 98);
            for (; !taken.Add(found[i]); number++) found[i] = $"{name}{number}";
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

    static bool IsPlayers(string name) => Global.Player?.Contests.nickName is { Length: > 0 } own
        && WithoutNumber(name).Equals(WithoutNumber(own), StringComparison.OrdinalIgnoreCase);

    static string FindOther(uint luck)
    {
        var others = DataManager.I.GetMultiPlayFakeUserDataList().FindAll(static row => !IsPlayers(row.nickName));
        return others.Count > 0 ? others[(int)(luck % others.Count)].nickName : "?";
    }
}
