using System.Collections.Concurrent;

namespace Engine;

/// <summary>The authored files as one world sees them. A path (without ending) is looked up in one folder after another, so that a theme replaces
/// single files. Shared by all worlds that look in the same folders; safe from any thread.</summary>
public sealed class Resources
{
    static readonly ConcurrentDictionary<string, Resources> _known = new();

    readonly string[] _folders;
    readonly ConcurrentDictionary<(Type, string), object> _loaded = new();

    /// <summary>XML files that were read. Held weakly: once the templates that use a file are made, few ask for it again.</summary>
    readonly ConcurrentDictionary<string, WeakReference<Markup>> _markups = new();

    Resources(string[] folders) => _folders = folders;

    /// <summary>The files of content/ itself, without a theme.</summary>
    public static Resources Plain { get; } = In("");

    /// <summary>The resources of the world that this thread plays, or else `Plain`.</summary>
    public static Resources Current => World.HasCurrent ? World.Current.Resources : Plain;

    /// <summary>Returns the resources of these folders: paths in content/, "" for content/ itself. The first folder that has a file wins.</summary>
    public static Resources In(params string[] folders) => _known.GetOrAdd(string.Join('|', folders), static (_, folders) => new(folders), folders);

    /// <summary>Returns resources that look in this folder first, and then in those of this object.</summary>
    public Resources With(string folder) => In([folder, .. _folders]);

    public bool Exists(string path) => Find(path) is not null || FindNamed(path, typeof(Picture)) is not null;

    /// <summary>Returns the paths of all files in a folder, in order, each of them once.</summary>
    public string[] List(string folder)
    {
        var paths = new SortedSet<string>(StringComparer.Ordinal);
        foreach (var root in _folders)
        {
            var directory = Content.FileOf(Path.Combine(root, folder));
            if (!Directory.Exists(directory)) continue;
            foreach (var file in Directory.EnumerateFiles(directory)) paths.Add(Join(folder, Path.GetFileNameWithoutExtension(file)));
        }
        return [.. paths];
    }

    public string? ReadText(string path) => Find(path) is { } file ? File.ReadAllText(Content.FileOf(file)) : null;

    /// <summary>Returns the resource with this path, or null. It is loaded once and then shared: never change it. For a component type, returns that
    /// component of the template, with its fields set.</summary>
    public T? Load<T>(string path) where T : class => (T?)Load(path, typeof(T));

    public object? Load(string path, Type type)
    {
        if (type.IsSubclassOf(typeof(Component))) return Load<Template>(path)?.Read(type);
        return type == typeof(Template) && Find(path, ".xml") is null ? null : LoadOnce(path, type);
    }

    /// <summary>Returns whatever has this path: a template, a record, a picture or a text. Null if nothing has.</summary>
    public object? Load(string path)
    {
        if (Find(path, ".xml") is { } file) return Load(path, MarkupOf(file).Name == "Node" ? typeof(Template) : typeof(object));
        return Load(path, typeof(Picture)) ?? ReadText(path);
    }

    /// <summary>Returns a template even if its file is missing: copies then show a mark.</summary>
    internal Template TemplateOf(string path) => (Template)LoadOnce(path, typeof(Template))!;

    object? LoadOnce(string path, Type type)
    {
        if (_loaded.TryGetValue((type, path), out var known)) return known;
        return Read(path, type) is { } resource ? _loaded.GetOrAdd((type, path), resource) : null;
    }

    object? Read(string path, Type type)
    {
        if (type == typeof(Template)) return new Template(this, path);
        if (type == typeof(string)) return ReadText(path);
        if (!AuthoredText.IsResource(type)) return Find(path, ".xml") is { } record ? TemplateReader.ReadRecord(this, record, type) : null;
        return FindNamed(path, type) is { } name ? AuthoredText.GetResource(type, name) : null;
    }

    /// <summary>Called when files have changed while the game runs: each is read again when it is next asked for.</summary>
    internal void Forget()
    {
        _markups.Clear();
        foreach (var (key, resource) in _loaded)
        {
            if (resource is Template template) template.Forget();
            else _loaded.TryRemove(key, out _);
        }
    }

    // ---- files

    /// <summary>Returns the name of a picture, a text style or another resource that its type finds by name;
    /// null if there is none with this path.</summary>
    string? FindNamed(string path, Type type)
    {
        foreach (var folder in _folders)
            if (AuthoredText.Exists(type, Join(folder, path))) return Join(folder, path);
        return AuthoredText.Exists(type, path) ? path : null;
    }

    /// <summary>Returns the file in content/ with this path, or null. Without `endings`, the file may have any ending.</summary>
    internal string? Find(string path, params ReadOnlySpan<string> endings)
    {
        if (path == "") return null;
        foreach (var folder in _folders)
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

    /// <summary>Paths of resources have the same slashes on every system.</summary>
    static string Join(string folder, string path) => Path.Combine(folder, path).Replace('\\', '/');

    /// <summary>Returns the name of a file in faults: its path in content/.</summary>
    internal static string NameOf(string file)
    {
        var name = Path.GetRelativePath(Content.Folder, file).Replace('\\', '/');
        return name.StartsWith("../") ? file : name;
    }

    internal static string WithoutEnding(string file) => file[..^Path.GetExtension(file).Length];

    internal Markup MarkupOf(string file)
    {
        if (_markups.TryGetValue(file, out var known) && known.TryGetTarget(out var markup)) return markup;
        markup = Markup.Read(Content.FileOf(file), file);
        _markups[file] = new(markup);
        return markup;
    }
}
