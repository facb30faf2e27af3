namespace Engine;

/// <summary>A text in an authored file, and the member that it is for. Only the game can tell whether it names something that exists.</summary>
public readonly record struct AuthoredName(Type Owner, string Member, string Value);

/// <summary>Finds the faults in all authored XML files, without a window or a game.</summary>
public static class TemplateCheck
{
    /// <summary>`checkName`: returns what is wrong with the name of a text, a sound and so on, or null. Called from many threads.</summary>
    public static Fault[] Run(Resources resources, Func<AuthoredName, string?>? checkName = null, string? folder = null)
    {
        var faults = new HashSet<Fault>();
        Parallel.ForEach(Directory.EnumerateFiles(folder ?? Content.Folder, "*.xml", SearchOption.AllDirectories), file =>
        {
            var found = Check(resources, Resources.NameOf(file), checkName);
            lock (faults) faults.UnionWith(found);
        });
        return [.. faults.OrderBy(static fault => fault.Place.File, StringComparer.Ordinal).ThenBy(static fault => fault.Place.Line)];
    }

    static List<Fault> Check(Resources resources, string file, Func<AuthoredName, string?>? checkName)
    {
        var reader = new TemplateReader(resources, null, checkName);
        if (reader.IsRecord(file)) reader.ReadRecord(file, typeof(object))?.For(new([], [], reader.Faults));
        else reader.ReadTemplate(Resources.WithoutEnding(file), file).TryOut(reader.Faults);
        return reader.Faults;
    }
}
