using System.Collections.Concurrent;

namespace Engine;

/// <summary>Shows changed files of content/ in a running game at once: open screens change in place. For development.</summary>
public sealed class LiveContent : IDisposable
{
    static readonly TimeSpan _settling = TimeSpan.FromMilliseconds(100);

    readonly World _world;
    readonly FileSystemWatcher _watcher;
    readonly ConcurrentDictionary<string, bool> _changed = new();
    readonly Timer _timer;

    public LiveContent(World world)
    {
        _world = world;
        // Editors write a file in several steps: wait until nothing has changed for a moment.
        _timer = new(_ => world.Post(ShowChanges));
        _watcher = new(Content.Folder) { IncludeSubdirectories = true };
        _watcher.Changed += (_, e) => Note(e.FullPath);
        _watcher.Created += (_, e) => Note(e.FullPath);
        _watcher.Deleted += (_, e) => Note(e.FullPath);
        _watcher.Renamed += (_, e) => Note(e.FullPath);
        try
        {
            _watcher.EnableRaisingEvents = true;
        }
        catch (IOException e)
        {
            Log.Warning("Content", $"Changed files will not be seen: {e.Message}");
        }
    }

    void Note(string file)
    {
        _changed[Resources.NameOf(file)] = true;
        _timer.Change(_settling, Timeout.InfiniteTimeSpan);
    }

    void ShowChanges()
    {
        var files = _changed.Keys.ToArray();
        foreach (var file in files) _changed.TryRemove(file, out _);
        Show(_world, files);
        Log.Info("Content", $"Changed: {string.Join(", ", files)}");
    }

    /// <summary>Shows these changed files, named by their paths in content/.</summary>
    internal static void Show(World world, IReadOnlyCollection<string> files)
    {
        foreach (var file in files) if (file.StartsWith("Pictures/")) Picture.Forget(Resources.WithoutEnding(file["Pictures/".Length..]));
        foreach (var shader in files.Where(static file => file.StartsWith("Shaders/"))
            .Select(static file => Resources.WithoutEnding(file["Shaders/".Length..])))
        {
            Shader.Forget(shader);
            Picture.Forget(shader);
        }
        foreach (var file in files) if (file.StartsWith("Sounds/")) Sound.Forget(Path.GetFileNameWithoutExtension(file));
        Resources.Plain.Forget();
        world.Resources.Forget();
        var updates = new Dictionary<TemplatePlan, TemplateUpdate>();
        var nodes = new List<Node>();
        Collect(world.Root, nodes);
        foreach (var node in nodes)
        {
            if (node.IsDestroyed || node.Source is not { Plan: { Template: { } template } plan } || template.Plan == plan || template.Plan.IsBroken)
                continue;
            if (!updates.TryGetValue(plan, out var update)) updates[plan] = update = new(plan, template.Plan);
            update.Apply(node);
        }
    }

    static void Collect(Node node, List<Node> nodes)
    {
        if (node.Source is not null) nodes.Add(node);
        foreach (var child in node.Children) Collect(child, nodes);
    }

    public void Dispose()
    {
        _watcher.Dispose();
        _timer.Dispose();
    }
}
