namespace Fernwick;

/// The column (or each item of it) holds the ID of a row of another table. With `RelatedDataFieldName`, it holds a value of that column of the other
/// table.
[AttributeUsage(AttributeTargets.Field, AllowMultiple = true)]
public class DependencyAttribute(DataManager.Key relatedDataKey) : Attribute
{
    public DataManager.Key RelatedDataKey => relatedDataKey;
    public string? RelatedDataFieldName { get; init; }

    /// Columns with the same group (0 or more) refer to the same row together, as `fileGroup` and `fileLevel` of `ReleaseLevelData` do.
    public int Group { get; init; } = -1;

    /// The value that stands for no reference.
    public object? NoneValue { get; init; }
}

/// A dependency that holds only for rows with this value in another column.
public sealed class SubDependencyAttribute(DataManager.Key relatedDataKey, string categoryFieldName, object categoryFieldValue)
    : DependencyAttribute(relatedDataKey)
{
    public string CategoryFieldName => categoryFieldName;
    public object CategoryFieldValue => categoryFieldValue;
}

/// Array columns with the same group have the same length. Items with the same index belong together.
[AttributeUsage(AttributeTargets.Field)]
public sealed class ArrayGroupAttribute(int group) : Attribute
{
    public int Group => group;
}

/// The column (or each item of it) holds the ID of a text; "none" stands for no text.
[AttributeUsage(AttributeTargets.Field)]
public sealed class StringDataIDAttribute : Attribute;
