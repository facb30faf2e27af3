using System.Collections;
using System.Reflection;
using Fernwick;

namespace Game.Tests;

/// <summary>Checks the rows of all tables by the annotations of their columns. A fault names file, line and column.</summary>
sealed class TableRules(DataManager tables, StringDataManager texts)
{
    readonly Dictionary<(DataManager.Key, string), HashSet<object>> _columns = [];

    public List<string> Faults { get; } = [];

    /// <summary>The file has one row on each line.</summary>
    public void Check(string file, AData[] rows)
    {
        var name = Path.GetRelativePath(Content.Folder, file);
        var lines = File.ReadLines(file).Index().Where(line => line.Item.TrimStart().StartsWith('{')).Select(line => line.Index + 1).ToArray();
        if (lines.Length != rows.Length)
        {
            Faults.Add($"{name}: one row on each line, please.");
            return;
        }
        for (var i = 0; i < rows.Length; i++) CheckRow(rows[i], (column, message) => Faults.Add($"{name}:{lines[i]}: {column}: {message}"));
    }

    public void CheckRow(AData row, Action<string, string> report)
    {
        var fields = row.GetType().GetFields();
        foreach (var field in fields)
        {
            var values = ValuesOf(field, row);
            foreach (var value in values)
            {
                if (value is Enum && !value.GetType().IsDefined(typeof(FlagsAttribute)) && !Enum.IsDefined(value.GetType(), value))
                    report(field.Name, $"{value} has no name.");
                if (field.IsDefined(typeof(StringDataIDAttribute)) && value is string id && id is not ("" or StringDataManager.StringDataIDNoneValue)
                    && !texts.ContainsID(id)) report(field.Name, $"There is no text '{id}'.");
            }
            foreach (var dependency in field.GetCustomAttributes<DependencyAttribute>())
            {
                if (dependency.Group >= 0 || !IsThere(dependency.RelatedDataKey) || !Applies(dependency, row)) continue;
                foreach (var value in values)
                {
                    if (!value.Equals(dependency.NoneValue) && !Exists(dependency, value))
                        report(field.Name, $"{dependency.RelatedDataKey} has no {dependency.RelatedDataFieldName ?? "ID"} {value}.");
                }
            }
        }
        CheckGroups(row, fields, report);
        if (row.CustomValidation(tables) is { Length: > 0 } broken) report("row", broken.TrimEnd().Replace("\n", "; "));
    }

    void CheckGroups(AData row, FieldInfo[] fields, Action<string, string> report)
    {
        foreach (var parallel in fields.Where(f => f.IsDefined(typeof(ArrayGroupAttribute)))
            .GroupBy(f => f.GetCustomAttribute<ArrayGroupAttribute>()!.Group))
        {
            if (parallel.Select(f => ValuesOf(f, row).Length).Distinct().Count() > 1)
                report(string.Join(", ", parallel.Select(f => f.Name)), "These must be equally long.");
        }

        var together = from field in fields
                       from dependency in field.GetCustomAttributes<DependencyAttribute>()
                       where dependency.Group >= 0 && IsThere(dependency.RelatedDataKey) && Applies(dependency, row)
                       group (field, dependency) by (dependency.Group, dependency.RelatedDataKey);
        foreach (var group in together)
        {
            if (group.All(g => ValuesOf(g.field, row)[0].Equals(g.dependency.NoneValue))) continue;
            if (tables.GetDatas<AData>(group.Key.RelatedDataKey)
                .Any(other => group.All(g => ValueOf(other, g.dependency.RelatedDataFieldName!)!.Equals(g.field.GetValue(row))))) continue;
            report(string.Join(", ", group.Select(g => g.field.Name)),
                $"{group.Key.RelatedDataKey} has no row with {string.Join(", ", group.Select(g => g.field.GetValue(row)))}.");
        }
    }

    /// <summary>Returns false for a key that only keeps its number from being used again.</summary>
    static bool IsThere(DataManager.Key key) => DataManager.RowClassOf(key) is not null;

    static bool Applies(DependencyAttribute dependency, AData row) =>
        dependency is not SubDependencyAttribute sub || sub.CategoryFieldValue.Equals(ValueOf(row, sub.CategoryFieldName));

    bool Exists(DependencyAttribute dependency, object value)
    {
        var key = dependency.RelatedDataKey;
        if (dependency.RelatedDataFieldName is not { } name)
            return tables.GetData<AData>(key, value switch { int id => id, string id => id, _ => (Enum)value }) is not null;
        if (!_columns.TryGetValue((key, name), out var known))
            _columns[(key, name)] = known = [.. tables.GetDatas<AData>(key).SelectMany(other => ValuesOf(other.GetType().GetField(name)!, other))];
        return known.Contains(value);
    }

    static object? ValueOf(AData row, string field) => row.GetType().GetField(field)!.GetValue(row);

    /// <summary>Returns the items of a list, or else the one value.</summary>
    static object[] ValuesOf(FieldInfo field, AData row) => field.GetValue(row) switch
    {
        null => [],
        string text => [text],
        IEnumerable list => [.. list.Cast<object>()],
        var value => [value],
    };
}
