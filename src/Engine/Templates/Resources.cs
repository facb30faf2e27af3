using System.Collections.Concurrent;

namespace Engine;

/// The authored files as one world sees them. A path (without ending) is looked up in
/// one folder after another, so that a theme replaces single files.
/// Shared by all worlds that look in the same folders; safe from any thread.
public sealed class Resources
{
    static readonly ConcurrentDictionary<string, Resources> known = new();

    readonly string[] folders;
    readonly ConcurrentDictionary<(Type, string), object> loaded = new();

    /// Those of files that several templates are being made of. Once they are made, few ask again.
    readonly ConcurrentDictionary<string, WeakReference<Markup>> markups = new();

    Resources(string[] folders) => this.folders = folders;

    /// Everything under content/ by its plain path.
    public static Resources Plain { get; } = In("");

    /// What the world of this thread sees.
    public static Resources Current => World.HasCurrent ? World.Current.Resources : Plain;

    /// The folders are paths in content/, "" for content/ itself; the first one that has a file wins.
    public static Resources In(params string[] folders) => known.GetOrAdd(string.Join('|', folders), static (_, folders) => new(folders), folders);

    /// The same, but looking here first.
    public Resources With(string folder) => In([folder, .. folders]);

    public bool Exists(string path) => Find(path) is not null || FindNamed(path, typeof(Picture)) is not null;

    /// The paths of all files in a folder, in order, each of them once.
    public string[] List(string folder)
    {
        var paths = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var root in folders)
        {
            var directory = Content.FileOf(Path.Combine(root, folder));
            if (!Directory.Exists(directory)) continue;
            foreach (var file in Directory.EnumerateFiles(directory)) paths.Add(Join(folder, Path.GetFileNameWithoutExtension(file)));
        }
        return [.. paths];
    }

    public string? ReadText(string path) => Find(path) is { } file ? File.ReadAllText(Content.FileOf(file)) : null;

    /// None when nothing has this path. Loaded once, then shared: never change what you get.
    /// A component type gives that component of the template, with its fields set.
    public T? Load<T>(string path) where T : class => (T?)Load(path, typeof(T));

    public object? Load(string path, Type type)
    {
        if (type.IsSubclassOf(typeof(Component))) return Load<Template>(path)?.Read(type);
        return type == typeof(Template) && Find(path, ".xml") is null ? null : Hold(path, type);
    }

    /// Whatever has this path: a template, a record, a picture or a text.
    public object? Load(string path)
    {
        if (Find(path, ".xml") is { } file) return Load(path, MarkupOf(file).Name == "Node" ? typeof(Template) : typeof(object));
        return Load(path, typeof(Picture)) ?? ReadText(path);
    }

    /// The template is there even when its file is not: then it is a visible mark.
    internal Template TemplateOf(string path) => (Template)Hold(path, typeof(Template))!;

    object? Hold(string path, Type type)
    {
        if (loaded.TryGetValue((type, path), out var known)) return known;
        return Read(path, type) is { } resource ? loaded.GetOrAdd((type, path), resource) : null;
    }

    object? Read(string path, Type type)
    {
        if (type == typeof(Template)) return new Template(this, path);
        if (type == typeof(string)) return ReadText(path);
        if (!AuthoredText.IsResource(type)) return Find(path, ".xml") is { } record ? TemplateReader.ReadRecord(this, record, type) : null;
        return FindNamed(path, type) is { } name ? AuthoredText.GetResource(type, name) : null;
    }

    /// Files have changed while the game runs: everything is read anew when next asked for.
    internal void Forget()
    {
        markups.Clear();
        foreach (var (key, resource) in loaded)
        {
            if (resource is Template template) template.Forget();
            else loaded.TryRemove(key, out _);
        }
    }

    // ---- files

    /// What the type itself calls the thing that has this path here: a picture, a text style.
    string? FindNamed(string path, Type type)
    {
        foreach (var folder in folders)
            if (AuthoredText.Exists(type, Join(folder, path))) return Join(folder, path);
        return AuthoredText.Exists(type, path) ? path : null;
    }

    /// The file in content/ that has this path; any ending will do when none is named.
    internal string? Find(string path, params ReadOnlySpan<string> endings)
    {
        if (path == "") return null;
        foreach (var folder in folders)
        {
            var candidate = Join(folder, path);
            foreach (var ending in endings) if (File.Exists(Content.FileOf(candidate + ending))) return candidate + ending;
            if (endings.Length > 0) continue;
            var directory = Path.GetDirectoryName(Content.FileOf(candidate))!;
            if (!Directory.Exists(directory)) continue;
            var name = Path.GetFileName(candidate);
            foreach (var file in Directory.EnumerateFiles(directory, name + ".*"))
                if (Path.GetFileNameWithoutExtension(file) == name) return candidate + Path.GetExtension(file);
        }
        return null;
    }

    /// Resources are named alike on every system.
    static string Join(string folder, string path) => Path.Combine(folder, path).Replace('\\', '/');

    /// How a file is called in faults: by its path in content/.
    internal static string NameOf(string file)
    {
        var name = Path.GetRelativePath(Content.Folder, file).Replace('\\', '/');
        return name.StartsWith("../") ? file : name;
    }

    internal static string WithoutEnding(string file) => file[..^Path.GetExtension(file).Length];

    internal Markup MarkupOf(string file)
    {
        if (markups.TryGetValue(file, out var known) && known.TryGetTarget(out var markup)) return markup;
        markup = Markup.Read(Content.FileOf(file), file);
        markups[file] = new(markup);
        return markup;
    }
}
