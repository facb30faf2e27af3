using System.Runtime.CompilerServices;
using Fernwick;

namespace Game.Tests;

public class ContentTests
{
    /// Authored files name types of loaded assemblies.
    static ContentTests() => RuntimeHelpers.RunModuleConstructor(typeof(GameBuild).Module.ModuleHandle);

    readonly StringDataManager texts = new(StringDataManager.DEFAULT_LANGUAGE_ID);

    [Fact]
    public void Everything_authored_is_sound() => AssertNone(TemplateCheck.Run(Resources.In("ResourceTheme/1", ""), CheckName));

    string? CheckName(AuthoredName name) =>
        name.Owner == typeof(Text) && name.Member == nameof(Text.Key) && name.Value != "" && !texts.ContainsID(name.Value)
            ? $"There is no text '{name.Value}'." : null;

    /// Slices that meet leave a hole.
    [Fact]
    public void Every_sliced_picture_keeps_a_middle()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        var faults = new List<string>();
        foreach (var file in Directory.EnumerateFiles(Content.FileOf("UI"), "*.xml", SearchOption.AllDirectories))
        {
            var path = Path.ChangeExtension(Path.GetRelativePath(Content.FileOf(""), file), null);
            foreach (var image in Template.Get(path).Model.FindAll<Image>())
                if (image is { Slice: { } slice, Picture: { } picture }
                    && (slice.Left + slice.Right >= picture.Size.X || slice.Top + slice.Bottom >= picture.Size.Y))
                        faults.Add($"{path}: {image.Node.Path}: {picture.Path}");
        }
        AssertNone(faults);
    }

    [Fact]
    public void Every_table_has_sound_rows()
    {
        using var world = new World(1);
        var tables = DataManager.Init();
        tables.Cook(texts, ConstDataManager.Init());

        var rules = new TableRules(tables, texts);
        foreach (var key in Enum.GetValues<DataManager.Key>())
        {
            if (key == DataManager.Key.ConstData || DataManager.RowClassOf(key) is null) continue;
            var file = Content.FileOf($"Data/DataBuildObject/{key}.json");
            if (File.Exists(file)) rules.Check(file, tables.GetDatas<AData>(key));
            else rules.Faults.Add($"{key} has no file.");
        }
        foreach (var group in tables.GetABTestData())
        {
            var folder = ABTestManager.FolderOf(group.dataset);
            tables.ReadTablesOfGroup(folder);
            if (!Directory.Exists(folder)) continue;
            foreach (var file in Directory.EnumerateFiles(folder, "*.json"))
                rules.Check(file, tables.GetDatas<AData>(Enum.Parse<DataManager.Key>(Path.GetFileNameWithoutExtension(file))));
        }
        rules.CheckRow(ConstDataManager.I.Data, (column, message) => rules.Faults.Add($"ConstData: {column}: {message}"));
        AssertNone(rules.Faults);
    }

    /// What lies on boards can be seen, bursts, and says as a goal what is to be done with it.
    [Fact]
    public void No_blocker_is_half_done()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        var (tables, faults) = (DataManager.Init(), new List<string>());
        foreach (var path in Resources.Plain.List("Element"))
        {
            // Places of others are never seen.
            if (!int.TryParse(path.Split('_')[^1], out var id) || id is ElementIDs.BE_ID_DUMMY or ElementIDs.BE_ID_DUMMYPIECEFORAUTO)
                continue;
            if (ElementResManager.GetElementResource(id) is not { } element || !element.IsReal() || !element.IsBlocker()) continue;
            if (!Resources.Plain.Exists($"ElementView/view_{id}")) faults.Add($"{element.ElementName}, {id}, has no view.");
            if (!Resources.Plain.Exists($"Effect/ElementDie/die_{id}")) faults.Add($"{element.ElementName}, {id}, does not burst.");
            if ((tables.GetElementGoalData(id) ?? tables.GetElementGoalData(element.GroupGoalID)) is not { } goal
                || !texts.ContainsID(goal.descriptionID)) faults.Add($"{element.ElementName}, {id}, has no tip.");
        }
        AssertNone(faults);
    }

    [Fact]
    public void Each_further_try_of_a_level_counts_as_easier()
    {
        using var world = new World(1);
        foreach (var sequence in DataManager.Init().GetDatas<DifficultySequenceTemplateData>(DataManager.Key.DifficultySequenceTemplateData))
        {
            for (var step = 1; step < sequence.GetSequence_Forward().Length; step++)
                Assert.Equal(step, DifficultyRules.FindDownTryDifficultyIndex(sequence, step, 0));
        }
    }

    /// Each fault in full, on a line of its own.
    static void AssertNone<T>(IReadOnlyCollection<T> faults) => Assert.True(faults.Count == 0, string.Join('\n', faults));
}
