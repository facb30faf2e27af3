namespace Fernwick;

public static partial class MainAssetCommon
{
    static void DescribeSingleQuest(ServerUserInfo player, PlayData.User_Content content)
    {
        if (player.SingleQuest is not { } quest) return;
        content.daily_quest_completeCount = quest.isRewarded || quest.IsAchieved() ? 1 : 0;
        (content.daily_quest_stauts_missionType, content.daily_quest_stauts_mission_progressPermyriad) = quest.DescribeForLog();
    }

    public static void SendSingleQuestLog(ServerUserData.MissionData quest, ContentProgressType progressType)
    {
        LogContent(FirebaseManager.CUSTOM_PARAMETER_CONTENT_DAILY_QUEST, progressType);
        TrySendContentsLog($"{ContentsOpenType.SingleQuest}", progressType, new() { missionType = NameOf(quest.TypeForLog()) });
    }
}
