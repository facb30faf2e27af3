namespace Fernwick;

public sealed partial class ServerUserData
{
    /// Shares nothing with this record. What is absent stays absent.
    public ServerUserData Clone() => FireStoreExtension.Copy(this);

    /// What the cloud document must be told after a protocol, from its dictionary or the record before.
    public Dictionary<string, object?> GetDiffDictWith(Dictionary<string, object?> before) =>
        FireStoreExtension.GetDifference(FireStoreExtension.MakeToDictionaryByAttribute(this)!, before);

    public Dictionary<string, object?> GetDiffDictWith(ServerUserData before) => FireStoreExtension.GetDifference(this, before);

    /// The number of a field as text, the key under which the cloud document has it.
    public static string GetCachedFieldValue(string fieldName) => FireStoreExtension.GetFirestoreFieldID<ServerUserData>(fieldName);
    public static string UploadTickFieldValue => GetCachedFieldValue(nameof(lastServerUploadTicks));
    public static string SaveTickFieldValue => GetCachedFieldValue(nameof(lastSaveTimeTicks));
}
