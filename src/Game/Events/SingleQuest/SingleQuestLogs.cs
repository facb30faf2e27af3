namespace Fernwick;

public static class SingleQuestLogs
{
    internal static void DescribeSingleQuest(PlayerView player, PlayData log)
    {
        var content = log.user_content!;
        if (player.SingleQuest is not { } quest) return;
        content.daily_quest_completeCount = quest.isRewarded || quest.IsAchieved() ? 1 : 0;
        (content.daily_quest_status_missionType, content.daily_quest_status_mission_progressPermyriad) = quest.DescribeForLog();
    }

    public static void SendSingleQuestLog(PlayerRecord.MissionData quest, ContentProgressType progressType)
    {
        PlayLogs.LogContent(CloudLink.CUSTOM_PARAMETER_CONTENT_DAILY_QUEST, progressType);
        PlayLogs.TrySendContentsLog($"{ContentsOpenType.SingleQuest}", progressType, new() { missionType = PlayLogs.NameOf(quest.TypeForLog()) });
    }
}
