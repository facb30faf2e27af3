namespace Fernwick;

/// The fair tasks, as screens ask for them.
static class BasicMissionChain
{
    public static PlayerRecord.BasicMissionData Current => Global.Player!.BasicMissionData;
    public static BasicMissionData Row => DataManager.I.GetBasicMissionData(Current.ID)!;
    public static List<MissionData> Missions => BasicMissionRules.GetMissionsOfChain(Row, Current.currentMissionData);
    public static List<BasicMissionSequenceData> Places =>
        [.. DataManager.I.GetDatas<BasicMissionSequenceData>(DataManager.Key.BasicMissionSequenceData)
            .GetCurrentBasicMissionSequenceDataEnumerable(Row.sequenceID)];

    /// There is one, and it still has something to give.
    public static bool IsOn(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.BasicMission) && !player.IsAbusingState()
        && player.BasicMissionData is { ID: not 0, currentSequence: >= 0 } chain && chain.IsPlaying();

    /// The player has not read of these tasks yet.
    public static bool IsNew => Global.Notes!.currentBasicMissionUID != Current.UID;

    /// The mission in hand is done, and its prize waits.
    public static bool HasPrize => Current.currentMissionData!.IsAchieved();

    /// It ends by the player's own clock. A reward that was reached waits longer.
    public static long GetEndTicks(PlayerRecord.BasicMissionData chain) =>
        chain.currentMissionData!.IsAchieved() ? 0 : GameTimeManager.ToUtc(chain.basicMissionEndTicks);

    public static bool IsOver(PlayerRecord.BasicMissionData chain) => GetEndTicks(chain) is > 0 and var end && end <= GameTimeManager.UtcNow.Ticks;

    /// Nobody can fill the mission of an old week any more: the new one takes its place.
    public static Wait MakeRoom()
    {
        NoteShown();
        return Refresh();
    }

    public static Wait Refresh() =>
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.CheckRefreshBasicMission, new Protocol_CheckRefreshBasicMission.RequestParam());

    /// Hands over what is done, tells so, and shows it. What is left over counts for the next one, and may finish that too. A small prize goes off
    /// from where it stood.
    public static Wait Claim(Action onPaid, Dictionary<RewardIconType, Vector2>? places = null)
    {
        var place = Places[Current.currentSequence];
        return ProtocolManager.I.Ask<Protocol_BasicMissionGetReward.ResponseParam>(ProtocolID.BasicMissionGetReward,
            new Protocol_BasicMissionGetReward.RequestParam(), response =>
        {
            BasicMissionLogs.SendCompleteBasicMissionLogs(response);
            Global.ChangeNotes(static notes => notes.lastShownBasicMissionProgress = 0);
            // One that was fetched after the end leads to no other.
            if (IsOver(Current)) MakeRoom();
            onPaid();
            // Several missions at once have a box of their own.
            var box = response.sequenceInfoList.Count == 1 ? place.rewardBoxType : RewardBoxType.BasicMissionNoneBoxReward;
            if (response.currentGameRewardData is { } reward)
                UIReward.Show(StringDataManager.I.GetString("basic_mission.name"), reward,
                    new() { Box = box, IsClaimed = true, SmallPlaces = places });
        }, _ => onPaid());
    }

    /// Whoever reads of these tasks, by themselves or because they are shown, has begun them.
    public static void NoteIntroduced()
    {
        if (!IsNew) return;
        Global.ChangeNotes(static notes => (notes.currentBasicMissionUID, notes.basicMissionsDoneBefore) = (Current.UID, 0));
        BasicMissionLogs.SendStartBasicMissionLog(Current.currentMissionData);
    }

    public static void NoteShown() => Global.ChangeNotes(static notes => notes.lastShownBasicMissionProgress = Current.currentMissionData!.progress);
}
