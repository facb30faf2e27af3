namespace Fernwick;

/// <summary>The visitor who asks for the fair tasks. Until new tasks begin,
/// they stand at the big tent with the thing that the last finished task asked for.</summary>
public sealed class FairTaskGuest : AFairGuest
{
    protected override MissionData? FindDone(PlayerRecord record) =>
        record.IsOpenContents(ContentsOpenType.BasicMission) && record.basicMissionData is var chain
            && DataManager.I.GetBasicMissionData(chain.ID) is { } row
            ? BasicMissionRules.GetMissionsOfChain(row).ElementAtOrDefault(chain.CountDone() - 1) : null;

    /// <summary>The next task, or thanks when all are done.</summary>
    protected override string Words =>
        BasicMissionChain.Missions.ElementAtOrDefault(BasicMissionChain.Current.CountDone()) is { } next ? next.GetDescription()
            : StringDataManager.I.GetString(Letters.FindTextID(BasicMissionChain.Row.titleID, 0)!).Replace('\n', ' ');
}
