namespace Fernwick;

/// The form in which the cloud keeps records: dictionaries with the numbers of the fields as keys, inside them numbers, texts,
/// flags, lists and further dictionaries. It is a Dictionary<string, object?> with List<object?>, whoever made it.
public static class CloudForm
{
    public static Dictionary<string, object?>? MakeToDictionaryByAttribute<T>(T? obj) where T : class =>
        (Dictionary<string, object?>?)CloudType.Write(obj);

    /// Fields that the dictionary lacks keep what the constructor gave them. Throws where a value doesn't fit its field.
    public static object? MakeFromDictionaryByAttribute(Type? type, Dictionary<string, object?>? dictionary) =>
        type is null || dictionary is null ? null : CloudType.Read(type, dictionary);

    public static T? MakeFromDictionaryByAttribute<T>(Dictionary<string, object?>? dictionary) where T : class =>
        MakeFromDictionaryByAttribute(typeof(T), dictionary) as T;

    /// What writing a record and reading it again would give, without the way there.
    public static T Copy<T>(T record) where T : class => CloudType.Copy(record);

    /// The number of a field as text; empty when it has none.
    public static string GetCloudFieldID<T>(string fieldName) => (CloudType.Of(typeof(T)) as CloudRecord)?.IDOf(fieldName) ?? "";
}
