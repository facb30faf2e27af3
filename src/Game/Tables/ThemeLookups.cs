namespace Fernwick;

using Key = DataManager.Key;

public static class ThemeLookups
{
    public static ResourceThemeEventData? GetResourceThemeEventData(this DataManager dataManager, int id) =>
        dataManager.GetData<ResourceThemeEventData>(id);
}
