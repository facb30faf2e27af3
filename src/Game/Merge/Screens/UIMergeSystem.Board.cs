namespace Fernwick;

/// What the board asks of the page and tells it.
public sealed partial class UIMergeSystem
{
    Node? _cloud;

    protected override void OnEnable()
    {
        LocalLogic.OnCheckInventoryArea += IsInventoryBtnArea;
        LocalLogic.OnActiveNewEpisodeBtn += TryActiveNewEpisodeBtn;
        LocalLogic.OnSetInventoryCountText += SetInventoryCountText;
        LocalLogic.OnSetAlbumCountTest += SetAlbumCountText;
        LocalLogic.OnEnableInventoryIconRecommend += OnEnableInventoryIconRecommend;
        LocalLogic.ShowWaitTimerToast = static _ => ToastManager.I.Show(StringDataManager.I.GetString("merge_board.toast.main.0.0.0.33"));
        LocalLogic.ShowInventoryFullToast = ShowInventoryFullToast;
        LocalLogic.CheckSpawnerArea = _spawnerInfo.CheckSpawnerArea;
        LocalLogic.UpdateSpawnerInfo = _ => _spawnerInfo.SetInfo();
        LocalLogic.KeepShowingElementInfo = isKept => _isKeepShowingElementInfo = isKept;
        (LocalLogic.AlbumButtonPosTransform, LocalLogic.InventoryButtonPosTransform) = (_albumBtn, _inventoryBtn);
        (LocalLogic.MoveChangeEpisodeCloudIn, LocalLogic.MoveChangeEpisodeCloudOut) = (MoveChangeEpisodeCloudIn, MoveChangeEpisodeCloudOut);
        (LocalLogic.MoveUIOut, LocalLogic.MoveUIIn, LocalLogic.MoveNewEpisodeButtonOut) =
            (() => _parts.Slide(false), () => _parts.Slide(true), _newEpisodeBtn.Hide);
        LocalLogic.OnFlyingPuzzlePieceArrived_Misc = () => Welcome(_albumBtn);
    }

    protected override void OnDisable()
    {
        LocalLogic.OnCheckInventoryArea -= IsInventoryBtnArea;
        LocalLogic.OnActiveNewEpisodeBtn -= TryActiveNewEpisodeBtn;
        LocalLogic.OnSetInventoryCountText -= SetInventoryCountText;
        LocalLogic.OnSetAlbumCountTest -= SetAlbumCountText;
        LocalLogic.OnEnableInventoryIconRecommend -= OnEnableInventoryIconRecommend;
        (LocalLogic.ShowWaitTimerToast, LocalLogic.ShowInventoryFullToast, LocalLogic.CheckSpawnerArea) = (null, null, null);
        (LocalLogic.UpdateSpawnerInfo, LocalLogic.KeepShowingElementInfo) = (null, null);
        (LocalLogic.AlbumButtonPosTransform, LocalLogic.InventoryButtonPosTransform) = (null, null);
        (LocalLogic.MoveChangeEpisodeCloudIn, LocalLogic.MoveChangeEpisodeCloudOut) = (null, null);
        (LocalLogic.MoveUIOut, LocalLogic.MoveUIIn, LocalLogic.MoveNewEpisodeButtonOut) = (null, null, null);
        LocalLogic.OnFlyingPuzzlePieceArrived_Misc = null;
        if (_cloud.Exists()) _cloud.Destroy();
    }

    /// A thing that is let go over the bag goes into it.
    bool IsInventoryBtnArea(Vector2 screenPoint) => _inventoryBtn.AddRect().WorldBox.Contains(screenPoint);

    void ShowInventoryFullToast()
    {
        _tweenInventoryStuck.Restart();
        ToastManager.I.Show(StringDataManager.I.GetString("merge_board.toast.main.0.0.0.11"));
    }

    void OnEnableInventoryIconRecommend(bool enable)
    {
        if (!enable)
        {
            _tweenInventoryRecommend.Kill();
            _inventoryBtn.Scale = Vector2.One;
            return;
        }
        _isKeepShowingElementInfo = true;
        _tweenInventoryRecommend.Restart();
        UIMsgModeless.Show(StringDataManager.I.GetString("merge_board_element_inventory_tooltip.main.0.0.desc.1"), _inventoryBtn, DirectionFlag.Top,
            "UIMergeSystem.Inventory", onClose: () =>
        {
            _isKeepShowingElementInfo = false;
            MergeManager.I?.MergeInputController.StopInputRecommend();
        });
    }

    /// Something has flown to this button.
    void Welcome(Node button)
    {
        World.Tweens.Kill(this);
        button.Scale = new(1.2f);
        button.ScaleTo(1, 0.3f).Ease(Ease.OutBack).Id(this);
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, button);
    }

    // ---- clouds close over one island, and open over the next

    void MoveChangeEpisodeCloudIn()
    {
        if (_cloud.Exists()) _cloud.Destroy();
        _cloud = Template.Get("Merge/Misc/Effect/ani_EpisodeTransition").Instantiate(World, UIManager.I.EffectParent);
        _cloud.Require<ClipPlayer>().Play("close");
    }

    void MoveChangeEpisodeCloudOut()
    {
        if (_cloud.Exists()) StartRoutine(ProcessCloudOut(_cloud));
    }

    static IEnumerator<Wait> ProcessCloudOut(Node cloud)
    {
        var clips = cloud.Require<ClipPlayer>();
        clips.Play("open");
        while (clips.IsPlaying) yield return Wait.NextFrame;
        cloud.Destroy();
    }
}
