namespace Fernwick;

using Key = DataManager.Key;

public static class CompetitorLookups
{
    public static List<MultiPlayFakeUserData> GetMultiPlayFakeUserDataList(this DataManager dataManager) =>
        dataManager.GetDataList<MultiPlayFakeUserData>(Key.MultiPlayFakeUserData);

    public static List<BadWordData> GetAllBadWordDataList(this DataManager dataManager) => dataManager.GetDataList<BadWordData>(Key.BadWordData);
}
