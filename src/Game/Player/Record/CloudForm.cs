namespace Fernwick;

/// <summary>Converts records into the form that the cloud stores: a dictionary with the numbers of the fields as keys. Its values are numbers, texts,
/// flags, lists and further dictionaries.</summary>
public static class CloudForm
{
    public static Dictionary<string, object?>? MakeToDictionaryByAttribute<T>(T? obj) where T : class =>
        (Dictionary<string, object?>?)CloudType.Write(obj);

    /// <summary>Fields that are missing in the dictionary keep their defaults. Throws if a value doesn't fit its field.</summary>
    public static object? MakeFromDictionaryByAttribute(Type? type, Dictionary<string, object?>? dictionary) =>
        type is null || dictionary is null ? null : CloudType.Read(type, dictionary);

    public static T? MakeFromDictionaryByAttribute<T>(Dictionary<string, object?>? dictionary) where T : class =>
        MakeFromDictionaryByAttribute(typeof(T), dictionary) as T;

    /// <summary>Returns the same as writing a record and reading it again, but faster.</summary>
    public static T Copy<T>(T record) where T : class => CloudType.Copy(record);

    /// <summary>Returns the number of a field as text, or "" if it has none.</summary>
    public static string GetCloudFieldID<T>(string fieldName) => (CloudType.Of(typeof(T)) as CloudRecord)?.IDOf(fieldName) ?? "";
}
