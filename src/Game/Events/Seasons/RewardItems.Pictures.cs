namespace Fernwick;

public static partial class RewardItems
{
    static partial void AddPicture(GameRewardData reward, List<RewardItem> items)
    {
        if (reward.pictureID == 0 || DataManager.I.GetContentsEventData(reward.pictureID) is not { } picture) return;
        var all = DataManager.I.GetContentEventFrameDealData(picture.frameDealID).Count;
        items.Add(new(RewardIconType.PicturePart, picture.Icon, $"{Math.Max(reward.picturePart, reward.pictureParts)}/{all}")
        {
            Place = StringDataManager.I.GetString("reward.in_gallery", StringDataManager.I.GetString(picture.mainPopupTitleStrID)),
        });
    }
}
