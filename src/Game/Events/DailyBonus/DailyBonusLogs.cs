namespace Fernwick;

public static class DailyBonusLogs
{
    internal static void DescribeDailyBonus(PlayerView player, PlayData log)
    {
        var content = log.user_content!;
        var taken = GameTimeManager.At(player.LastObtainedDailyBonusTicks);
        content.daily_bonus_completeCount = Calendar.IsEarlierDateInLocalTime(taken, GameTimeManager.UtcNow) ? 0 : 1;
    }

    /// <summary>Called before the bonus is collected. Sends the log to the analytics only, and not to the play logs.</summary>
    public static void SendStartDailyBonusLog() =>
        PlayLogs.LogContent(Analytics.CustomParameterContentDailyReward, ContentProgressType.Start);

    public static void SendDailyBonusLog()
    {
        PlayLogs.LogContent(Analytics.CustomParameterContentDailyReward, ContentProgressType.Clear);
        PlayLogs.TrySendContentsLog($"{ContentsOpenType.DailyBonus}", ContentProgressType.Clear);
    }
}
