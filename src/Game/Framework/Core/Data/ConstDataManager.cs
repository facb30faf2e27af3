namespace Fernwick;

/// Holds the constant row.
public sealed class ConstDataManager(ConstData data)
{
    public static ConstDataManager I { get => World.Current.Find<ConstDataManager>()!; set => World.Current.Set(value); }

    public ConstData Data => data;

    public void Cook(DataManager dataManager, StringDataManager stringDataManager) => Data.Cook(dataManager, stringDataManager, this);
}
