using System.Numerics;

namespace Fernwick;

/// Objects come to their cells, move and go.
public sealed partial class MergeSystemLocalLogic
{
    /// The new object, if the cell had another one or none.
    public MergeBaseElement? UpdateBaseElement(MergeData mergeInfo, Coord coord) => null;
    public MergeCoverElement? UpdateCoverElement(MergeData mergeInfo, Coord coord) => null;

    public bool SetMergeBaseElementToBoard(Coord coord, MergeBaseElement element) => false;
    public bool RemoveMergeBaseElementFromBoard(Coord coord) => false;
    public bool RemoveMergeBaseElementFromBoard(MergeBaseElement element) => false;
    public MergeBaseElement? CreateMergeBaseElementToTargetPos(MergeData mergeInfo, MergeBaseElementData element, Vector2 targetPos) => null;
    public void MoveMergeBaseElement(MergeBaseElement element, MergeBoardCell fromCell, MergeBoardCell toCell) { }
    public void SwapMergeBaseElement(MergeBaseElement touchElement, MergeBaseElement releaseElement, MergeBoardCell touchCell, MergeBoardCell releaseCell) { }
    public bool DestroyMergeBaseElement(Coord coord) => false;

    public bool SetMergeCoverElementToBoard(Coord coord, MergeCoverElement element) => false;
    public bool RemoveMergeCoverElementFromBoard(Coord coord) => false;
    public bool RemoveMergeCoverElementFromBoard(MergeCoverElement element) => false;
    public bool DestroyMergeCoverElement(Coord coord) => false;
    public void UpdateBaseElementTransformUnderCover(Coord coord) { }

    public void ActiveLockedGoalElementNextSubView(MergeData mergeInfo, Coord coord, Action? consumeCallback) => consumeCallback?.Invoke();
    public Coord FindRandomEmptyCellObject() => Common.INVALID_COORD;
    public string GetMergeBaseElementViewImagePath(int episodeID, int elementID) => "";
    public bool IsLastStage(int elementID) => false;

    public static void PlayTween(TweenAnimation tween) => tween.Replay();
    public static void PlayTween(TweenAnimation tween, Vector2 position) => tween.Replay(null, position);
    public static void KillTween(TweenAnimation tween) => tween.Kill();
}
