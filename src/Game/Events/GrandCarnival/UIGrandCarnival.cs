namespace Fernwick;

/// <summary>The wagons of the week's carnival. Won levels are paid here.</summary>
public sealed class UIGrandCarnival : APopup
{
    const string DimmerID = "UIGrandCarnival.ProcessUpdate";

    // Delays in seconds.
    float _delayBeforeShowRefresh = 0.5f, _delayBeforeShowClearLevel = 0.5f, _delayBeforeForcePrePlay = 0.4f;

    UIGrandCarnivalStageList _stageList = null!;
    UICountdown _timer = null!;
    Node _head = null!, _feast = null!;
    Text _feastText = null!;

    /// <summary>The grand prize of the whole run.</summary>
    Node _prize = null!;
    Image _prizeBox = null!;
    UIRewardRow _prizeThings = null!;
    TweenAnimation _prizeAppear = null!;
    Routine? _update;

    /// <summary>Coins of the won level, on their way to the counter.</summary>
    Delivery? _coins;

    static GrandCarnivalPlayData Run => Global.Player!.GrandCarnivalPlayData!;

    public override PopupID PopupID => PopupID.GrandCarnival;
    public override bool ShowsRun => true;

    /// <summary>True if the next level begins at once, without the card (`UIGrandCarnivalPrePlay`) before it.</summary>
    bool GoesOn => GetParam() is WayOn.Level;

    protected override void OnUIInit() => _timer.Ended += CheckNewWeek;

    protected override void OnUISetInfo()
    {
        TopBar.I.ShowManually(this, CurrencyType.Ticket, CurrencyType.Coin);
        Update();
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        TopBar.I.ShowManually(this, CurrencyType.Ticket, CurrencyType.Coin);
        CheckNewWeek();
    }

    /// <summary>Hides the ribbon while another popup is open, since popups have one in the same place.</summary>
    protected override void OnUpdate() =>
        _head.Active = PopupManager.I.GetCurrPopupData() is not { PopupType: PopupType.Modal } top || top == PopupData;

    protected override void OnUIPop()
    {
        _coins?.Dispose();
        TopBar.I.UpdateByCurrentPage();
    }

    void Update()
    {
        if (_update is not { IsRunning: true }) _update = StartRoutine(ProcessUpdate());
    }

    /// <summary>Replaces the wagons if their time is over. Does nothing while another popup is open, such as the card of a level.</summary>
    void CheckNewWeek()
    {
        if (IsInFront && GrandCarnivalRules.IsGrandCarnivalOver(Run)) Update();
    }

    void UpdateInfo()
    {
        _timer.SetEnd(GrandCarnivalRules.IsGrandCarnivalOver(Run) ? 0 : GrandCarnivalRules.GetGrandCarnivalEndTimeTicks(Run));
        _feast.Active = Run.IsFinished();
        _feastText.Key = "carnival.done";
        var last = Run.IsFinished() ? null : GrandCarnivalRules.FindGrandPrize(Run);
        _prize.Active = last is not null;
        if (last is null) return;
        _prizeBox.Picture = UIGrandCarnivalLevel.PictureOfBox(last.rewardBoxLevel);
        _prizeThings.SetInfo(DataManager.I.GetRewardData(last.rewardID));
    }

    void OnBtnPrize()
    {
        if (GrandCarnivalRules.FindGrandPrize(Run) is { } last && DataManager.I.GetRewardData(last.rewardID) is { } reward)
            UIRewardTooltip.Show(reward, _prize, DirectionFlag.Bottom);
    }

    /// <summary>Called for players who have won all main levels. They get the next wagons at once, but see the celebration first.</summary>
    void CelebrateBeforeNext()
    {
        (_feast.Active, _prize.Active) = (true, false);
        _feastText.Key = Run.hasSmallPresents ? "carnival.done_small" : "carnival.done_next";
    }

    void OnBtnFeast()
    {
        if (Run.IsFinished()) OnBtnClose();
        else Update();
    }

    IEnumerator<Wait> ProcessUpdate()
    {
        UpdateInfo();
        var (uid, stage, hasWon) = (Run.UID, Run.currStage, Run.remainObtainedStar > 0);
        if (hasWon) yield return Wait.For(ProcessClearLevel());
        var hasWonLast = Run.UID != uid;
        if (hasWon) yield return Wait.For(Parcels.HandOver(new()));
        if (GrandCarnivalRules.IsGrandCarnivalOver(Run))
            yield return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.RefreshGrandCarnival, new Protocol_RefreshGrandCarnival.RequestParam());
        UpdateInfo();
        if (hasWonLast) CelebrateBeforeNext();
        else if (Global.Notes!.ShowRefreshGrandCarnival(Run.UID)) yield return Wait.For(ProcessRefresh());
        else if (!hasWon) _stageList.SetInfo(Run, false);
        else if (Run.currStage == stage && GetParam() is WayOn.Level or WayOn.Card && HasTicket)
        {
            // In the same wagon, the next level follows at once.
            using (TopDimmer.I.Hold(DimmerID)) yield return Wait.Seconds(_delayBeforeForcePrePlay);
            Play();
        }
        else if (Run.currStage != stage) TellPresent();
    }

    static bool HasTicket => !LevelFare.Ticket.NotEnoughNow(Global.Player!, GameTimeManager.UtcNow.Ticks);

    /// <summary>Opens the card of the next level, or the level itself if the popup was opened with `WayOn.Level`.</summary>
    public void Play() => PrePlay.ShowGrandCarnivalPrePlay(GoesOn);

    /// <summary>Shows for a moment what the current wagon's last present holds.</summary>
    void TellPresent() => _stageList.GetStageListUnit(Run.currStage)?.TellPresent();

    /// <summary>Shows the won level and pays it.</summary>
    IEnumerator<Wait> ProcessClearLevel()
    {
        var (uid, stage, level) = (Run.UID, Run.currStage, Run.currLevel);
        _stageList.SetInfo(Run, false);
        var won = _stageList.GetStageListUnit(stage)?.GetLevel(level);
        var places = won is null ? [] : UIReward.PlacesIn(won.Node);
        using (TopDimmer.I.Hold(DimmerID))
        {
            yield return Wait.Seconds(_delayBeforeShowClearLevel);
            if (won is not null) yield return Wait.For(won.ProcessObtain());
        }

        Wait paid = default;
        var isCleared = false;
        yield return ProtocolManager.I.Ask<Protocol_ClearGrandCarnivalLevel.ResponseParam>(ProtocolID.ClearGrandCarnivalLevel,
            new Protocol_ClearGrandCarnivalLevel.RequestParam(), response =>
        {
            isCleared = true;
            _coins = TopBar.I.UITopBar?.GetItem(CurrencyType.Coin)?.Expect(response.addedCoin_SuccessRewardCoin);
            paid = StartRoutine(ProcessCoins(won?.Node ?? Node));
            if (response.rewardData is { } given)
                paid = UIReward.Show(StringDataManager.I.GetString("carnival.title"), given,
                    new() { Box = BoxOf(response.rewardBoxLevel), After = paid, SmallPlaces = places });
        });
        if (!isCleared)
        {
            _stageList.SetInfo(Run, false);
            yield break;
        }
        yield return paid;

        using var touches = TopDimmer.I.Hold(DimmerID);
        var hasWonLast = Run.UID != uid || Run.IsFinished();
        if (hasWonLast) yield return Wait.For(_stageList.ProcessRemoveAll());
        else if (Run.currStage == stage) _stageList.UpdateInfo(Run);
        else
        {
            // Show the grand prize anew, since it is one wagon nearer now.
            _prizeAppear.Restart();
            yield return Wait.For(_stageList.ProcessRemoveStage(Run));
        }
        if (hasWonLast) World.Sounds.Play("sfx_grandCarnival_complete");
        else _stageList.GetStageListUnit(Run.currStage)?.GetLevel(Run.currLevel)?.PlayBecameCurrent();
    }

    IEnumerator<Wait> ProcessCoins(Node from)
    {
        if (_coins is not { Amount: > 0 } coins) yield break;
        using var touches = TopDimmer.I.Hold(DimmerID);
        yield return Wait.For(UIGains.Show(from, "ui/coin", coins.Amount));
        yield return coins.Fly(from.WorldPosition);
    }

    static RewardBoxType BoxOf(RewardBoxLevel level) => level switch
    {
        RewardBoxLevel.Level1 => RewardBoxType.GrandCarnival_1st,
        RewardBoxLevel.Level2 => RewardBoxType.GrandCarnival_2nd,
        RewardBoxLevel.Level3 => RewardBoxType.GrandCarnival_3rd,
        _ => RewardBoxType.Fix,
    };

    /// <summary>Shows the new wagons.</summary>
    IEnumerator<Wait> ProcessRefresh()
    {
        _stageList.SetInfo(Run, true);
        using (TopDimmer.I.Hold(DimmerID))
        {
            yield return Wait.Seconds(_delayBeforeShowRefresh);
            Global.ChangeNotes(static notes => notes.ResetShowRefreshGrandCarnival());
            yield return Wait.For(_stageList.ProcessRefresh());
        }
        // The first time, also open the guide. Players who have won a carnival, perhaps on another computer, don't need the guide.
        if (!IsInFront) yield break;
        if (!Global.Notes!.hasSeenGrandCarnivalGuide && Global.Player!.Contests.grandCarnivalClearCount == 0)
        {
            Global.ChangeNotes(static notes => notes.hasSeenGrandCarnivalGuide = true);
            OnBtnGuide();
        }
        else if (Run.hasSmallPresents) Tell("carnival.leave_tonight");
        else if (GrandCarnivalRules.IsUnderWay(Run)) Tell("carnival.goes_on");
        else if (Global.Notes.hasLeftGrandCarnival) Tell("carnival.rolled_on");
        else TellPresent();
    }

    /// <summary>Opens a bubble at the current wagon. It says that unfinished wagons have left, that the player keeps their progress in the new
    /// wagons, or that the new wagons leave at midnight.</summary>
    void Tell(string textID)
    {
        if (_stageList.GetStageListUnit(Run.currStage)?.Node is { } wagon)
            UIMsgModeless.Tell(StringDataManager.I.GetString(textID), wagon, DirectionFlag.Bottom, nameof(UIGrandCarnival));
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        var canPlay = Run.GetCurrLevelData() is not null && !LevelFare.Ticket.NotEnoughNow(Global.Player!, GameTimeManager.UtcNow.Ticks);
        if (!autoPlayData.playGrandCarnival || !canPlay) return base.OnPlayAuto(autoPlayData);
        PrePlay.ShowGrandCarnivalPrePlay();
        return true;
    }

    void OnBtnGuide() => PopupManager.I.Push(PopupID.GrandCarnivalGuide);
}
