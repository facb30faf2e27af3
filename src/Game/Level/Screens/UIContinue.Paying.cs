namespace Fernwick;

/// <summary>Pays for the continue: with coins, or with one or two videos.</summary>
public sealed partial class UIContinue
{
    /// <summary>Videos that the player has watched for this continue.
    /// Saved with the level, so that the moves are not lost if the game is closed meanwhile.</summary>
    int SeenVideos
    {
        get => _level.GoalManager.Continues.seenVideos;
        set
        {
            _level.GoalManager.Continues.seenVideos = value;
            WaitingLevel.Save(_level);
        }
    }

    /// <summary>Goes on at once if the game was closed after the player had paid, but before the moves came.</summary>
    protected override void OnUIPush()
    {
        if (LevelCalls.IsContinuePaid(_param.continueCount)) Pay();
        else if (SeenVideos > 0) GoOnAfterVideo();
    }

    void OnBtnPlayOn()
    {
        if (_offer.Row is null || Global.Player is null) return;
        if (_offer.IsTooDear) Shop.OpenForCoins(_offer.Price, OnBtnPlayOn);
        else Pay();
    }

    /// <summary>Pays with coins, unless videos were watched, and goes on with the level.</summary>
    void Pay() => LevelCalls.CallProtocol_ContinueInGame(_param.continueCount, SeenVideos, error =>
    {
        if (error == ProtocolErrorCode.Success) PlayOn();
        else if (error == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(_offer.Price, OnBtnPlayOn);
    });

    void PlayOn()
    {
        LevelLogs.SendContinueLog(_level);
        _isPaid = true;
        _question = Question.None;
        _level.Course.PlayJingle("sfx_continue_ok_jingle");
        Pop();
    }

    // ---- videos

    protected override void OnEnable() => UpdateManager.I?.AddDistributedUpdateFunction(LookForVideo);
    protected override void OnDisable() => UpdateManager.I?.RemoveDistributedUpdateFunction(LookForVideo);

    /// <summary>Checks regularly whether a video is ready, because right after the start of the game none is loaded yet.</summary>
    void LookForVideo()
    {
        if (PopupData is not null && !_video.Active) ShowVideo();
    }

    void ShowVideo()
    {
        var reward = _offer.RowForVideo;
        // Offer no video beside the player's boosters: there is no room for both, and the boosters are enough to win.
        _video.Active = !_inHand.Node.Active && _offer.Price > 0 && reward is not null && !_offer.IsOutOfReach
            && Videos.CanWatchVideo(ADManager.SuffixG1);
        if (_video.Active) _videoText.Value = StringDataManager.I.GetString("continue.video", reward!.moveCount);
        FitPanel();
    }

    void OnBtnShowRewardVideoContinue1() => Videos.WatchVideo(ADManager.SuffixG1, () =>
    {
        SeenVideos = 1;
        GoOnAfterVideo();
    });

    /// <summary>Offers a second video for more moves, if there is one.</summary>
    void GoOnAfterVideo()
    {
        if (SeenVideos > 1 || _level.FindContinueData(2) is null || !Videos.CanWatchVideo(ADManager.SuffixG2)) Pay();
        else PopupManager.I.Push(_level.StartInfo.PopupOf(PopupID.ContinueAd), new UIContinueAd.Param(_level, isSeen =>
        {
            if (isSeen) SeenVideos = 2;
            Pay();
        }));
    }
}
