namespace Fernwick;

/// <summary>Offers a second video, which brings more moves. However the popup closes, the level goes on with what the player has earned.</summary>
public sealed class UIContinueAd : APopup
{
    public sealed record Param(InGameManager Level, Action<bool> OnExit);

    Text _moveCountText = null!, _videoText = null!, _enoughText = null!;
    bool _isSeen;

    PopupID _popupID = PopupID.ContinueAd;

    public override PopupID PopupID => _popupID;

    protected override void OnUISetInfo()
    {
        _isSeen = false;
        var level = ((Param)GetParam()!).Level;
        var (one, two) = (level.FindContinueData(1)!.moveCount, level.FindContinueData(2)!.moveCount);
        _moveCountText.Value = $"+{one}";
        _videoText.Value = StringDataManager.I.GetString("continue.video_more", two - one);
        _enoughText.Value = StringDataManager.I.GetString("continue.play_on_with", one);
    }

    void OnBtnShowRewardVideoContinue2() => Videos.WatchVideo(ADManager.SuffixG2, () =>
    {
        _isSeen = true;
        Pop();
    });

    protected override void OnUIPop() => ((Param)GetParam()!).OnExit(_isSeen);
}
