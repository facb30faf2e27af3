namespace Engine.Tests;

/// <summary>A folder of authored files for one test, and a world that reads them.</summary>
sealed class Authored : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("authored").FullName;

    public Authored(params (string Path, string Text)[] files)
    {
        foreach (var (path, text) in files) Write(path, text);
        World = new World(1) { Resources = Resources.In(_folder) };
        Log.Written += Note;
    }

    public World World { get; }
    public List<string> Errors { get; } = [];

    public void Write(string path, string text)
    {
        var file = Path.Combine(_folder, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    /// <summary>Changes a file, as if somebody had edited it while the game runs.</summary>
    public void Edit(string path, string text)
    {
        Write(path, text);
        LiveContent.Show(World, [Path.Combine(_folder, path)]);
    }

    /// <summary>Makes the world look in these folders only.</summary>
    public Authored In(params string[] folders)
    {
        World.Resources = Resources.In([.. folders.Select(f => Path.Combine(_folder, f))]);
        return this;
    }

    public Node Make(string path) => Template.Get(path).Instantiate(World);

    public string[] Check(Func<AuthoredName, string?> checkName) =>
        [.. TemplateCheck.Run(World.Resources, checkName, _folder).Select(fault => fault.ToString().Replace(_folder + "/", ""))];

    /// <summary>Only notes errors about this test's folder, as tests run side by side.</summary>
    void Note(LogEntry entry)
    {
        if (entry.Level == LogLevel.Error && entry.Message.Contains(_folder)) Errors.Add(entry.Message.Replace(_folder + "/", ""));
    }

    public void Dispose()
    {
        Log.Written -= Note;
        World.Dispose();
        Directory.Delete(_folder, true);
    }
}
