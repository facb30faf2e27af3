namespace Fernwick;

/// Whoever wants the fair tasks comes to the big tent with what the last one has brought, and stays there until others begin.
public sealed class FairTaskGuest : AFairGuest
{
    protected override MissionData? FindDone(PlayerRecord record) =>
        record.IsOpenContents(ContentsOpenType.BasicMission) && record.basicMissionData is var chain
            && DataManager.I.GetBasicMissionData(chain.ID) is { } row
            ? BasicMissionRules.GetMissionsOfChain(row).ElementAtOrDefault(chain.CountDone() - 1) : null;

    /// What they want next, and thanks when there is nothing left.
    protected override string Words =>
        BasicMissionChain.Missions.ElementAtOrDefault(BasicMissionChain.Current.CountDone()) is { } next ? next.GetDescription()
            : StringDataManager.I.GetString(Letters.FindTextID(BasicMissionChain.Row.titleID, 0)!).Replace('\n', ' ');
}
