namespace Fernwick;

public static class WishLogs
{
    internal static void DescribeSingleQuest(PlayerView player, PlayData log)
    {
        var content = log.user_content!;
        if (player.Wish is not { } wish) return;
        content.daily_quest_completeCount = wish.isRewarded || wish.IsAchieved() ? 1 : 0;
        (content.daily_quest_status_missionType, content.daily_quest_status_mission_progressPermyriad) = wish.DescribeForLog();
    }

    public static void SendSingleQuestLog(PlayerRecord.MissionData wish, ContentProgressType progressType)
    {
        PlayLogs.LogContent(Analytics.CustomParameterContentDailyQuest, progressType);
        PlayLogs.TrySendContentsLog($"{ContentsOpenType.SingleQuest}", progressType, new() { missionType = PlayLogs.NameOf(wish.TypeForLog()) });
    }
}
