namespace Fernwick;

/// <summary>Sets the callbacks of the merge board.</summary>
public sealed partial class UIMergeSystem
{
    Node? _cloud;

    protected override void OnEnable()
    {
        _autoSteps = 0;
        (MergePlay.CheckInventoryArea, MergePlay.PointAtInventory) = (IsInventoryBtnArea, PointAtInventory);
        (MergePlay.ShowNewEpisodeButton, MergePlay.ShowInventoryCount, MergePlay.ShowAlbumCount) =
            (ShowNext, SetInventoryCountText, SetAlbumCountText);
        MergePlay.ShowInventoryFullToast = ShowInventoryFullToast;
        MergePlay.CheckSpawnerArea = _spawnerInfo.CheckSpawnerArea;
        MergePlay.UpdateSpawnerInfo = _spawnerInfo.SetInfo;
        MergePlay.KeepShowingElementInfo = () => _isKeepShowingElementInfo = true;
        (MergePlay.AlbumButton, MergePlay.InventoryButton, MergePlay.RewardButton) = (_albumBtn, _inventoryBtn, _btnRewardInventory);
        (MergePlay.MoveChangeEpisodeCloudIn, MergePlay.MoveChangeEpisodeCloudOut) = (MoveChangeEpisodeCloudIn, MoveChangeEpisodeCloudOut);
        (MergePlay.MoveUIOut, MergePlay.MoveUIIn, MergePlay.MoveNewEpisodeButtonOut) =
            (() => _parts.Slide(false), () => _parts.Slide(true), _newEpisodeBtn.Hide);
        (MergePlay.OnPuzzlePieceArrived, MergePlay.OnNewThing) = (() => LetJump(_albumBtn), () => LetJump(_bookBtn));
        ToastManager.I?.FindPlace = FindPlaceOfWords;
    }

    protected override void OnDisable()
    {
        _isLeaving = false;
        // Stop touches on the board. When the game restarts, the board stays for a moment, but its player is already gone.
        MergeManager.I?.EnableMergeInputController(false);
        (MergePlay.CheckInventoryArea, MergePlay.PointAtInventory) = (null, null);
        (MergePlay.ShowNewEpisodeButton, MergePlay.ShowInventoryCount, MergePlay.ShowAlbumCount) = (null, null, null);
        (MergePlay.ShowInventoryFullToast, MergePlay.CheckSpawnerArea) = (null, null);
        (MergePlay.UpdateSpawnerInfo, MergePlay.KeepShowingElementInfo) = (null, null);
        (MergePlay.AlbumButton, MergePlay.InventoryButton, MergePlay.RewardButton) = (null, null, null);
        (MergePlay.MoveChangeEpisodeCloudIn, MergePlay.MoveChangeEpisodeCloudOut) = (null, null);
        (MergePlay.MoveUIOut, MergePlay.MoveUIIn, MergePlay.MoveNewEpisodeButtonOut) = (null, null, null);
        (MergePlay.OnPuzzlePieceArrived, MergePlay.OnNewThing) = (null, null);
        ToastManager.I?.FindPlace = null;
        if (_cloud.Exists()) _cloud.Destroy();
    }

    /// <summary>Returns the place and the width for messages: below the board, above the box about an element. Returns null during a lesson or a
    /// popup: then messages appear in the middle of the screen.</summary>
    (Vector2, float)? FindPlaceOfWords() => MergePlay.IsLessonShowing || PopupManager.I.GetStackCount() > 0 ? null
        : (_info.Node.Active ? _info.Top : _info.Node.Rect!.WorldPoint(new(0.5f, 0)), _info.Node.Rect!.Size.X);

    /// <summary>True if a thing that is released here goes into the bag.</summary>
    bool IsInventoryBtnArea(Vector2 screenPoint) => _inventoryBtn.Active && _inventoryBtn.AddRect().WorldBox.Contains(screenPoint);

    /// <summary>Says that the bag is full, or opens it if the player can easily pay for another slot.</summary>
    void ShowInventoryFullToast()
    {
        _tweenInventoryStuck.Restart();
        if (UIElementInventory.SuggestsSlot)
        {
            OnBtnOpenElementInventory();
            return;
        }
        MergePlay.ShowToast("merge_board.toast.main.0.0.0.11");
    }

    void PointAtInventory(bool enable)
    {
        if (!enable)
        {
            _tweenInventoryRecommend.Kill();
            _inventoryBtn.Scale = Vector2.One;
            return;
        }
        _isKeepShowingElementInfo = true;
        UIMsgModeless.Show(StringDataManager.I.GetString("merge_board_element_inventory_tooltip.main.0.0.desc.1"), _inventoryBtn, DirectionFlag.Top,
            "UIMergeSystem.Inventory", onClose: () =>
        {
            _isKeepShowingElementInfo = false;
            MergeManager.I?.MergeInputController.StopInputRecommend();
        });
        _tweenInventoryRecommend.Restart();
    }

    /// <summary>Lets a button jump because something new can be found behind it.</summary>
    void LetJump(Node button)
    {
        // Give this animation its own ID, so that `Kill` can't end the button's reaction to a touch: new popups wait for the end of that reaction.
        var id = $"LetJump {button.Id}";
        World.Tweens.Kill(id);
        button.Scale = new(1.2f);
        button.ScaleTo(1, 0.3f).Ease(Ease.OutBack).Id(id);
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, button);
    }

    // ---- clouds between two islands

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
