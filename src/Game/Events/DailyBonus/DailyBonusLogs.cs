namespace Fernwick;

public static partial class MainAssetCommon
{
    static void DescribeDailyBonus(ServerUserInfo player, PlayData.User_Content content)
    {
        var taken = GameTimeManager.At(player.LastObtainedDailyBonusTimeTicks);
        content.daily_bonus_completeCount = NetworkCommon.IsEarlierDateInLocalTime(taken, GameTimeManager.UtcNow) ? 0 : 1;
    }

    public static void SendDailyBonusLog()
    {
        LogContent(FirebaseManager.CUSTOM_PARAMETER_CONTENT_DAILY_REWARD, ContentProgressType.Clear);
        TrySendContentsLog($"{ContentsOpenType.DailyBonus}", ContentProgressType.Clear);
    }
}
