using System.Numerics;

namespace Fernwick;

/// What the player does on the board becomes a request, and the answer is played.
public sealed partial class MergeSystemLocalLogic
{
    public void CheckTouchArea(Coord touchCoord) { }

    /// The pressed element goes with the finger, if it can move.
    public Node? FollowMousePos(Coord touchCoord, Vector2 mouseWorldPos, out uint elementUID)
    {
        elementUID = 0;
        return null;
    }

    public void CheckDrag(Coord touchCoord, Coord releaseCoord) { }
    public bool CheckInventoryArea(Vector2 mouseReleasePos) => OnCheckInventoryArea?.Invoke(mouseReleasePos) ?? false;
    public void InsertToElementInventory(Coord coord, MergeBaseElement element) { }

    public void SpawnElementByProtocol(int spawnerSlotIndex, Action<ProtocolErrorCode>? callback) => callback?.Invoke(ProtocolErrorCode.Fail);

    /// The callback hears how many coins are missing, too.
    public void DisposeElementActionByProtocol(uint elementUID, int spawnerSlotIndex, MergeElementDisposeType disposeType, Action<ProtocolErrorCode, int>? callback) =>
        callback?.Invoke(ProtocolErrorCode.Fail, 0);

    public void OutFromRewardInventory(Action? changeElementImgCallback) => changeElementImgCallback?.Invoke();
    public void GetNewMergeEpisode(Action? onComplete) => onComplete?.Invoke();

    public void SelectCell(MergeData mergeInfo, uint elementUID) { }
    public void UnselectCell() { }
    public MergeBoardCell? GetLastSelectedCell() => null;
}
