namespace Fernwick;

/// <summary>Questions and actions of the screens about the fair tasks.</summary>
static class BasicMissionChain
{
    public static PlayerRecord.BasicMissionData Current => Global.Player!.BasicMissionData;
    public static BasicMissionData Row => DataManager.I.GetBasicMissionData(Current.ID)!;
    public static List<MissionData> Missions => BasicMissionRules.GetMissionsOfChain(Row, Current.currentMissionData);
    public static List<BasicMissionSequenceData> Places =>
        [.. DataManager.I.GetDatas<BasicMissionSequenceData>()
            .GetCurrentBasicMissionSequenceDataEnumerable(Row.sequenceID)];

    /// <summary>True if there are tasks with a reward that the player can still get.</summary>
    public static bool IsOn(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.BasicMission) && !player.IsAbusingState()
        && player.BasicMissionData is { ID: not 0, currentSequence: >= 0 } chain && chain.IsPlaying();

    /// <summary>True if the player has not read about these tasks yet.</summary>
    public static bool IsNew => Global.Notes!.currentBasicMissionUID != Current.UID;

    /// <summary>True if the current mission is done, and its reward waits.</summary>
    public static bool HasPrize => Current.currentMissionData!.IsAchieved();

    /// <summary>Returns when the tasks end, in UTC ticks; the record has the end in local time.
    /// Returns 0 while a reward waits, because the player can collect that at any time.</summary>
    public static long GetEndTicks(PlayerRecord.BasicMissionData chain) =>
        chain.currentMissionData!.IsAchieved() ? 0 : GameTimeManager.ToUtc(chain.basicMissionEndTicks);

    public static bool IsOver(PlayerRecord.BasicMissionData chain) => GetEndTicks(chain) is > 0 and var end && end <= GameTimeManager.UtcNow.Ticks;

    /// <summary>Called when the week of the tasks is over: replaces them with new ones.</summary>
    public static Wait MakeRoom()
    {
        NoteShown();
        return Refresh();
    }

    public static Wait Refresh() =>
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.CheckRefreshBasicMission, new Protocol_CheckRefreshBasicMission.RequestParam());

    /// <summary>Collects the reward of a finished mission and shows it. Progress that is left over counts for the next mission, and may finish that,
    /// too. `places`: where the popup shows the reward, which flies off from there.</summary>
    public static Wait Claim(Action onPaid, Dictionary<RewardIconType, Vector2>? places = null)
    {
        var place = Places[Current.currentSequence];
        return ProtocolManager.I.Ask<Protocol_BasicMissionGetReward.ResponseParam>(ProtocolID.BasicMissionGetReward,
            new Protocol_BasicMissionGetReward.RequestParam(), response =>
        {
            BasicMissionLogs.SendCompleteBasicMissionLogs(response);
            Global.ChangeNotes(static notes => notes.lastShownBasicMissionProgress = 0);
            // If the week of the tasks is over, no next mission follows, but new tasks.
            if (IsOver(Current)) MakeRoom();
            onPaid();
            // Rewards of several missions at once come in a box of their own.
            var box = response.sequenceInfoList.Count == 1 ? place.rewardBoxType : RewardBoxType.BasicMissionNoneBoxReward;
            if (response.currentGameRewardData is { } reward)
                UIReward.Show(StringDataManager.I.GetString("basic_mission.name"), reward,
                    new() { Box = box, IsClaimed = true, SmallPlaces = places });
        }, _ => onPaid());
    }

    /// <summary>Called when the player reads about these tasks. The first time counts as their beginning in the logs.</summary>
    public static void NoteIntroduced()
    {
        if (!IsNew) return;
        Global.ChangeNotes(static notes => (notes.currentBasicMissionUID, notes.basicMissionsDoneBefore) = (Current.UID, 0));
        BasicMissionLogs.SendStartBasicMissionLog(Current.currentMissionData);
    }

    public static void NoteShown() => Global.ChangeNotes(static notes => notes.lastShownBasicMissionProgress = Current.currentMissionData!.progress);
}
