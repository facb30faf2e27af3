namespace Fernwick;

/// The form in which the cloud keeps records: dictionaries with the numbers of the fields as keys, inside them numbers, texts,
/// flags, lists and further dictionaries. It is a Dictionary<string, object?> with List<object?>, whoever made it.
public static partial class CloudForm
{
    public static Dictionary<string, object?>? MakeToDictionaryByAttribute<T>(T? obj) where T : class =>
        (Dictionary<string, object?>?)CloudType.Write(obj);

    /// One value as it would stand inside a dictionary.
    public static object? MakeSingleTargetToObjectByAttribute<T>(T value) => CloudType.Write(value);

    /// Fields that the dictionary lacks keep what the constructor gave them. Throws where a value doesn't fit its field.
    public static object? MakeFromDictionaryByAttribute(Type? type, Dictionary<string, object?>? dictionary) =>
        type is null || dictionary is null ? null : CloudType.Read(type, dictionary);

    public static T? MakeFromDictionaryByAttribute<T>(Dictionary<string, object?>? dictionary) where T : class =>
        MakeFromDictionaryByAttribute(typeof(T), dictionary) as T;

    /// What writing a record and reading it again would give, without the way there.
    public static T Copy<T>(T record) where T : class => CloudType.Copy(record);

    /// The number of a field as text; empty when it has none.
    public static string GetCloudFieldID<T>(string fieldName) => (CloudType.Of(typeof(T)) as CloudRecord)?.IDOf(fieldName) ?? "";

    /// Puts the value where the keys lead, and makes what is missing on the way.
    public static Dictionary<string, object?> Chain<T>(Dictionary<string, object?> root, T value, params int[] keys)
    {
        var place = root;
        foreach (var key in keys.AsSpan(..^1))
        {
            if (place.GetValueOrDefault($"{key}") is not Dictionary<string, object?> next) place[$"{key}"] = next = [];
            place = next;
        }
        place[$"{keys[^1]}"] = MakeSingleTargetToObjectByAttribute(value);
        return root;
    }
}
