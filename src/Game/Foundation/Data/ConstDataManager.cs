using System.Diagnostics.CodeAnalysis;

namespace Fernwick;

public sealed class ConstDataManager(ConstData data)
{
    static readonly Lazy<ConstData> _shipped = new(() => DataFile.ReadRecord<ConstData>(Content.FileOf("Data/ConstDataBuildObject/ConstData.json")));

    [AllowNull] public static ConstDataManager I { get => World.Current.Find<ConstDataManager>()!; set => World.Current.Set(value); }

    public ConstData Data => data;

    /// <summary>Reads the file in advance, on any thread.</summary>
    public static void Preload() => _ = _shipped.Value;

    public static ConstDataManager Init()
    {
        I = new(_shipped.Value);
        Log.Info("System", "ConstDataManager initialized");
        return I;
    }

    public void Cook(DataManager dataManager, StringDataManager stringDataManager) => Data.Cook(dataManager, stringDataManager, this);

    // ---- values without a column; the functions return false for an unknown name

    public bool GetIntValue(string fieldName, out int value) => Find(Data.intDatas, fieldName, out value);
    public bool GetFloatValue(string fieldName, out float value) => Find(Data.floatDatas, fieldName, out value);
    public bool GetStringValue(string fieldName, out string? value) => Find(Data.stringDatas, fieldName, out value);
    public bool GetIntArrayValue(string fieldName, out int[]? value) => Find(Data.intArrayDatas, fieldName, out value);
    public bool GetFloatArrayValue(string fieldName, out float[]? value) => Find(Data.floatArrayDatas, fieldName, out value);
    public bool GetStringArrayValue(string fieldName, out string[]? value) => Find(Data.stringArrayDatas, fieldName, out value);

    static bool Find<T>(ConstData.Named<T>[] values, string name, out T? value)
    {
        var found = Array.Find(values, value => value.fieldName == name);
        value = found is null ? default : found.value;
        return found is not null;
    }
}
