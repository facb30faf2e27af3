namespace Fernwick;

public static class ParadeLookups
{
    public static NeverEndingParadeData? GetNeverEndingParadeData(this DataManager dataManager, int id) =>
        dataManager.GetData<NeverEndingParadeData>(id);
}
