using System.Diagnostics.CodeAnalysis;

namespace Fernwick;

/// Holds the constant row.
public sealed class ConstDataManager(ConstData data)
{
    static readonly Lazy<ConstData> shipped = new(() => DataFile.ReadRecord<ConstData>(Content.FileOf("Data/ConstDataBuildObject/ConstData.json")));

    [AllowNull] public static ConstDataManager I { get => World.Current.Find<ConstDataManager>()!; set => World.Current.Set(value); }

    public ConstData Data => data;

    /// On any thread.
    public static void Preload() => _ = shipped.Value;

    public static ConstDataManager Init()
    {
        I = new(shipped.Value);
        Log.Info("System", "ConstDataManager initialized");
        return I;
    }

    public void Cook(DataManager dataManager, StringDataManager stringDataManager) => Data.Cook(dataManager, stringDataManager, this);
}
