namespace Fernwick;

/// <summary>The column (or each item of it) holds the ID of a row of another table.
/// With `RelatedDataFieldName`, it holds a value of that column of the other table.</summary>
[AttributeUsage(AttributeTargets.Field, AllowMultiple = true)]
public class DependencyAttribute(DataManager.Key relatedDataKey) : Attribute
{
    public DataManager.Key RelatedDataKey => relatedDataKey;
    public string? RelatedDataFieldName { get; init; }

    /// <summary>Columns with the same group (0 or more) refer to the same row together,
    /// as `fileGroup` and `fileLevel` of `ReleaseLevelData` do.</summary>
    public int Group { get; init; } = -1;

    /// <summary>The value that stands for no reference.</summary>
    public object? NoneValue { get; init; }
}

/// <summary>A dependency that holds only for rows with this value in another column.</summary>
public sealed class SubDependencyAttribute(DataManager.Key relatedDataKey, string categoryFieldName, object categoryFieldValue)
    : DependencyAttribute(relatedDataKey)
{
    public string CategoryFieldName => categoryFieldName;
    public object CategoryFieldValue => categoryFieldValue;
}

/// <summary>Array columns with the same group have the same length. Items with the same index belong together.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ArrayGroupAttribute(int group) : Attribute
{
    public int Group => group;
}

/// <summary>The column (or each item of it) holds the ID of a text; "none" stands for no text.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class StringDataIDAttribute : Attribute;
