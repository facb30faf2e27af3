namespace Fernwick;

/// A lid, and on it the picture of what lies beneath.
public sealed class MergeCoverElementView : AMergeElementView
{
    ClipPlayer _animationCloud = null!;
    Sprite _spriteElement = null!;
    Node _recommend = null!;
    TweenAnimation _tweenStuck = null!;
    string _idleName = "";

    public new void SetInfo(int id, uint uid, int episodeID) => base.SetInfo(id, uid, episodeID);

    /// A building site shows what will stand there.
    public void InitSpriteRenderer(MergeData mergeInfo)
    {
        if (mergeInfo.GetMergeBaseElementData(Coord) is not { } element) return;
        var id = Common.IsMergeElementID_LockedGoal(element.ID) ? Global.MergeManagerForFakeServer.MergeDataManager.GetGoalElementID(element.ID) : element.ID;
        _spriteElement.SetSprite(LocalLogic.GetMergeBaseElementViewImagePath(EpisodeID, id));
    }

    // ---- moves

    /// Rests, each cloud at its own pace.
    public void PlayAnim(MergeBoardCellUnlockByType unlockByType)
    {
        _idleName = unlockByType switch
        {
            MergeBoardCellUnlockByType.ByMerged => "ani_mergeEmt_cloud01_idle",
            MergeBoardCellUnlockByType.BySideUnlockedCell => "ani_mergeEmt_cloud02_idle",
            _ => "",
        };
        if (_idleName == "") return;
        _animationCloud.Speed = 0.8f + 0.4f * ((Coord.x * 5 + Coord.y * 3) % 7 / 6f);
        _animationCloud.Play(_idleName);
    }

    public ClipPlayer PlayClip(string name)
    {
        _animationCloud.Speed = 1;
        _animationCloud.Play(name);
        return _animationCloud;
    }

    public void ShowRecommend(bool isShown)
    {
        _recommend.Active = isShown;
        if (isShown) _animationCloud.Stop();
        else if (_idleName != "") _animationCloud.Play(_idleName);
    }

    public Tween PlayTweenStuck() => _tweenStuck.Replay();
}
