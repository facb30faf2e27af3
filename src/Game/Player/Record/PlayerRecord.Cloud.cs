namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// Shares nothing with this record. What is absent stays absent.
    public PlayerRecord Clone() => CloudForm.Copy(this);

    /// What the cloud document must be told after a protocol, from its dictionary or the record before.
    public Dictionary<string, object?> GetDiffDictWith(Dictionary<string, object?> before) =>
        CloudForm.GetDifference(CloudForm.MakeToDictionaryByAttribute(this)!, before);

    public Dictionary<string, object?> GetDiffDictWith(PlayerRecord before) => CloudForm.GetDifference(this, before);

    /// The number of a field as text, the key under which the cloud document has it.
    public static string GetCachedFieldValue(string fieldName) => CloudForm.GetCloudFieldID<PlayerRecord>(fieldName);
    public static string UploadTickFieldValue => GetCachedFieldValue(nameof(lastServerUploadTicks));
    public static string SaveTickFieldValue => GetCachedFieldValue(nameof(lastSaveTimeTicks));
}
