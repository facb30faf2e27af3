namespace Fernwick;

/// The missions of the week, as screens ask for them.
static class BasicMissionChain
{
    public static PlayerRecord.BasicMissionData Current => Global.Player!.BasicMissionInfo;
    public static BasicMissionData Row => DataManager.I.GetBasicMissionData(Current.ID)!;
    public static List<MissionData> Missions => BasicMissionRules.GetMissionsOfChain(Row);
    public static List<BasicMissionSequenceData> Places =>
        [.. DataManager.I.GetDatas<BasicMissionSequenceData>(DataManager.Key.BasicMissionSequenceData)
            .GetCurrentBasicMissionSequenceDataEnumerable(Row.sequenceID)];

    /// There is one, and it still has something to give.
    public static bool IsOn(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.BasicMission) && !player.IsAbusingState()
        && player.BasicMissionInfo is { ID: not 0, currentSequence: >= 0 } chain && chain.IsPlaying();

    /// It ends by the player's own clock. A reward that was reached waits longer.
    public static long GetEndTicks(PlayerRecord.BasicMissionData chain) =>
        chain.currentMissionData!.IsAchieved() ? 0 : GameTimeManager.ToUtc(chain.basicMissionEndTimeTick);

    public static bool IsOver(PlayerRecord.BasicMissionData chain) => GetEndTicks(chain) is > 0 and var end && end <= GameTimeManager.UtcNow.Ticks;

    /// Nobody can fill the mission of an old week any more: the new one takes its place.
    public static Wait MakeRoom()
    {
        NoteShown();
        return Refresh();
    }

    public static Wait Refresh() =>
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.CheckRefreshBasicMission, new Protocol_CheckRefreshBasicMission.RequestParam());

    public static void NoteShown() => Global.ChangeNotes(static notes => notes.lastShownBasicMissionProgress = Current.currentMissionData!.progress);
}
