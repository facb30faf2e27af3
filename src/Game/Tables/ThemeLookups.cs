namespace Fernwick;

public static class ThemeLookups
{
    public static ResourceThemeEventData? GetResourceThemeEventData(this DataManager dataManager, int id) =>
        dataManager.GetData<ResourceThemeEventData>(id);
}
