using System.Globalization;
using System.Text;
using Engine;
using Fernwick;

namespace Balance;

/// <summary>Writes the notes of a week as a page.</summary>
static class WeekReport
{
    public static string Describe(WeekNotes notes)
    {
        var firstDay = new DateTime(notes.beginTicks).ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);
        var page = new StringBuilder($"""
            # A week at the fair, played unattended

            {notes.levels.Count} levels; {notes.islandDays.Count} islands; {notes.days} days from {firstDay} on, begun at level {notes.startLevel}.

            """);

        AddList(page, "What broke", "Nothing.",
            notes.errors.Select(static error => $"{error.places.Count} x in {string.Join(", ", error.places.Distinct().Take(5))}: {error.message}"));
        AddList(page, "What was too hard", "Nothing.",
            notes.levels.Where(static level => Tries.IsWall(level.stuck)).OrderByDescending(static level => level.stuck)
            .Select(static level => string.Create(CultureInfo.InvariantCulture,
                $"Level {level.name}: {level.tries:F1} tries, {level.stuck * 100:F0} % need more than {Tries.Many}")));
        AddList(page, "What nobody touched: icons in the fair", "All were touched.", IconsOfTheFair().Except(notes.signs).Order());
        AddList(page, "What nobody touched: popups that never opened", "All have opened.",
            Resources.Current.List("UI/Screens/Popup").Select(static path => Path.GetFileName(path)).Except(notes.popups).Order());
        AddList(page, "What was not open yet", "All was open.", notes.closed);

        page.Append("\n## Tries for each level\n\n| Level | Tries |\n|---:|---:|\n");
        foreach (var level in notes.levels) page.Append(CultureInfo.InvariantCulture, $"| {level.name} | {level.tries:F1} |\n");
        page.Append("\n## Days until each island was built\n\n");
        foreach (var days in notes.islandDays) page.Append(CultureInfo.InvariantCulture, $"- {days:F1}\n");
        return page.ToString();
    }

    static IEnumerable<string> IconsOfTheFair() =>
        typeof(AUILobbyIcon).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(AUILobbyIcon)) && !type.IsAbstract)
            .Select(static type => type.Name);

    static void AddList(StringBuilder page, string title, string none, IEnumerable<string> lines)
    {
        var all = lines.ToList();
        page.Append($"\n## {title}\n\n{(all.Count == 0 ? none : string.Join('\n', all.Select(static line => $"- {line}")))}\n");
    }
}
