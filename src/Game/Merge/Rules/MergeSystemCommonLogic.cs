namespace Fernwick;

/// The rules of the merge board. They work on the record that a protocol hands them, and know no screen.
public sealed partial class MergeSystemCommonLogic(MergeManagerForFakeServer host)
{
    static readonly Coord[] SIDE_COORD_LIST = [Coord.up, Coord.down, Coord.left, Coord.right];

    MergeDataManager Tables => host.MergeDataManager;

    // ---- for now: what the board's screens will ask

    public MergeBaseElementData? FindPairElement(MergeData mergeData, MergeBaseElementData touched) => null;
    public MergeElementDisposeType GetElementDisposeType(MergeData mergeData, MergeBaseElementData? element, long nowTicks) => MergeElementDisposeType.None;
    public bool CheckCanExchange(MergeData mergeData, MergeBaseElementData element) => false;

    /// Whether a box holds only what needs time to open.
    public static bool CanUnlockByTouch(int elementID) => false;
    public static int GetSkipElementUnlockTimeCoinCost(MergeBaseElementData? element, long nowTicks) => 0;
    public static int GetSkipSpawnerCooltimeCoinCost(MergeSpawnerUserData? spawner, long nowTicks) => 0;
    public static int GetEnergyPurchaseCoinCost(int purchaseCount, long lastPurchaseTicks, long nowTicks, out int adjustedCount) => adjustedCount = 0;
}
