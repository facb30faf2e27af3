namespace Fernwick;

/// <summary>A decoration of the season. Each mission brings a reward and one more part.</summary>
public sealed class UISeasonDecoration : APopup
{
    const float GrowSeconds = 1.6f, SettleSeconds = 0.2f;

    /// <summary>Alpha of the decoration before its first part is made.</summary>
    const float AlphaOfPlan = 0.4f;

    Text _textTitle = null!, _textDescription = null!;
    Image _stage = null!, _decoration = null!;
    Group _decorationLook = null!;
    TweenAnimation _decorationTweener = null!;
    Node _sparks = null!;
    UICountdown _timer = null!;
    readonly List<UIMissionReward> _rewardUnitList = [];
    UIGauge _wayGauge = null!;
    TweenAnimation _grandPrize = null!;
    UIMissionInfo _missionInfo = null!;
    Node _objMission = null!, _objMessage = null!, _btnPlay = null!, _btnClaim = null!, _btnContinue = null!, _btnBuy = null!;
    Text _priceText = null!;

    SeasonDecoration _season = null!;
    bool _isCounting;
    Routine? _enter;

    public override PopupID PopupID => PopupID.SeasonEvent1;

    PlayerRecord.SeasonData Info => _season.Info!;
    int RewardedCount => Info.missionDataList.Count(static mission => mission.isRewarded);

    protected override void OnUIInit() => _timer.Ended += OnEnded;

    /// <summary>Closing this popup also collects what was earned.</summary>
    protected override Action? ClaimResult => _btnClaim.Active ? OnBtnFinalReward : !HasButton && _season.RewardCount > 0 ? Hurry : null;

    protected override void OnUISetInfo()
    {
        _season = (SeasonDecoration)GetParam()!;
        var row = _season.EventData;
        _textTitle.Key = row.mainPopupTitleStrID;
        _stage.Picture = row.GetPicture("stage");
        _timer.SetEnd(_season.IsOn ? _season.EndTicks : 0);
        _priceText.SetNumber(ConstDataManager.I.Data.galleryPartCoinPrice);
        if (!_season.IsOn) World.Sounds.Play(row.finishedStateSoundID);
        Enter(isHurried: false);
    }

    void Enter(bool isHurried)
    {
        _enter?.Stop();
        _isCounting = false;
        _enter = StartRoutine(ProcessEnterContent(isHurried));
    }

    /// <summary>Updates this popup after a look at the gallery, where the player may have collected something of the same event.</summary>
    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        if (fromPopupID == PopupID.Gallery) OnUISetInfo();
    }

    /// <summary>Shows the progress since the last look, and collects the rewards of finished missions.
    /// `isHurried`: without moving the gauge.</summary>
    IEnumerator<Wait> ProcessEnterContent(bool isHurried)
    {
        var isFirstLook = _season.TakeFirstLook();
        ShowRewards();
        ShowButton(null);
        while (Info.GetCurrentMissionData() is { isRewarded: false } mission)
        {
            ShowMission(mission, isHurried ? mission.progress : Info.prevMissionData?.progress ?? 0);
            if (Info.IsDifferentProgress()) yield return isHurried ? MarkSeen() : Wait.For(ProcessShowProgress(mission));
            if (!mission.IsAchieved()) break;
            var rewarded = RewardedCount;
            yield return Wait.For(_season.ProcessGetReward(() => Wait.For(ProcessGrow())));
            // If the protocol was refused, the reason is in the log. The reward is still there when the player comes back.
            if (RewardedCount == rewarded) break;
            // Progress that is left over for the next mission is shown at once.
            isHurried = true;
        }
        // The reward is shown later in a box with others, so this popup closes. The event's icon tells what comes next.
        if (SharedBox.Current is not null)
        {
            Pop();
            yield break;
        }
        ShowOutcome();
        if (!_btnPlay.Active || !isFirstLook) yield break;
        yield return Wait.Seconds(0.5f);
        // The player may be reading the guide.
        if (!IsInFront) yield break;
        if (_season.GrandPrize is { } reward) UIRewardTooltip.Glance(reward, _grandPrize.Node);
    }

    /// <summary>Called if the event ends while this popup is open.</summary>
    void OnEnded()
    {
        if (_btnPlay.Active) ShowOutcome();
    }

    void ShowOutcome()
    {
        var (row, isWhole, waits) = (_season.EventData, _season.IsWhole, Info.IsCompletedButDidNotReceiveFinalReward());
        // Coins are only asked for if the player came from the gallery or the shop.
        var isForSale = _season.IsWanted && _season.ForSaleCount > 0;
        _objMission.Active = !isWhole && !waits && _season.IsOn;
        _objMessage.Active = !_objMission.Active;
        if (isWhole) _textDescription.Value = _season.GetThanks();
        else if (isForSale && !waits) _textDescription.Value = _season.DescribeWhole();
        else _textDescription.Key = waits ? row.mainPopupBeforeCongratulationDescStrID : "season.over";
        if (waits) _grandPrize.Restart();
        _grandPrize.Node.Require<Image>().Picture = Picture.Get(isWhole ? "rewards/chest_gold_open" : "rewards/chest_gold_closed");
        ShowButton(waits ? _btnClaim : isForSale ? _btnBuy : isWhole || !_season.IsOn ? _btnContinue : _btnPlay);
        // The player may still be tapping to collect a reward, and must not buy anything with that.
        if (isForSale) CalmDown(Calm.BeforeSpending);
    }

    void ShowButton(Node? shown)
    {
        foreach (var button in (ReadOnlySpan<Node>)[_btnPlay, _btnClaim, _btnContinue, _btnBuy]) button.Active = button == shown;
    }

    void ShowRewards()
    {
        var sequence = DataManager.I.GetContentEventSequenceDataList(_season.EventData.eventSequenceID);
        var made = _season.PartCount;
        for (var i = 0; i < _rewardUnitList.Count; i++)
            _rewardUnitList[i].SetInfo(DataManager.I.GetMissionData(sequence.Find(row => row.uiOrder == i + 1)?.missionID ?? 0), i < made, i == made);
        _wayGauge.SetValue(made / (float)_rewardUnitList.Count);
        _decoration.Picture = _season.PictureAfter(made);
        _decorationLook.Alpha = made == 0 ? AlphaOfPlan : 1;
    }

    void ShowMission(PlayerRecord.MissionData mission, int progress)
    {
        (_objMission.Active, _objMessage.Active) = (true, false);
        _missionInfo.SetInfo(DataManager.I.GetMissionData(mission.ID)!, progress);
    }

    /// <summary>True once the popup has shown all progress and collected the rewards of all finished missions.</summary>
    bool HasButton => _btnPlay.Active || _btnClaim.Active || _btnContinue.Active || _btnBuy.Active;

    /// <summary>Called if the player wants to leave while the gauge is moving: shows the rest at once.</summary>
    void Hurry()
    {
        if (_isCounting) Enter(isHurried: true);
    }

    IEnumerator<Wait> ProcessShowProgress(PlayerRecord.MissionData mission)
    {
        _isCounting = true;
        yield return Wait.Seconds(0.35f);
        yield return Wait.For(_missionInfo.ShowInfo(DataManager.I.GetMissionData(mission.ID)!, mission.progress));
        _isCounting = false;
        yield return MarkSeen();
    }

    /// <summary>Notes the progress that the player has seen. The next time, the gauge moves on from here.</summary>
    Wait MarkSeen() => _season.Ask(ProtocolID.UpdateContentEvent);

    /// <summary>Shows the new part of the decoration.</summary>
    IEnumerator<Wait> ProcessGrow()
    {
        using var touches = TopDimmer.I.Hold("ContentEvent.GetReward");
        World.Sounds.Play(_season.EventData.movingIconStartSoundID);
        ShowRewards();
        _decorationTweener.Restart();
        (_sparks.Active, _sparks.Active) = (false, true);
        yield return Wait.For(TopDimmer.I.WaitUnlessTouched(GrowSeconds));
        World.Sounds.Play(_season.EventData.movingIconEndSoundID);
        yield return Wait.Seconds(SettleSeconds);
        World.Sounds.Play(_season.EventData.middleRewardCompletedSoundID);
    }

    void OnBtnGrandPrize()
    {
        if (_season.GrandPrize is { } reward) UIRewardTooltip.Show(reward, _grandPrize.Node);
    }

    void OnBtnFinalReward()
    {
        var (row, sequence) = (_season.EventData, _season.Info?.currentSequence ?? 0);
        var box = _season.IsOn ? row.rewardBoxType : row.unclaimedRewardBoxType;
        _season.Ask(ProtocolID.GetFinalRewardContentEvent, response =>
        {
            SeasonLogs.SendSeasonLog(row, ContentProgressType.Clear, sequence);
            Pop();
            if (response.rewardData is { } reward)
                UIReward.Show(StringDataManager.I.GetString("common.grand_prize_exclamation"), reward, new() { Box = box, IsClaimed = true });
        });
    }

    /// <summary>Asks whether to pay coins for the next part. The payment finishes the mission of that part, which brings the usual reward.</summary>
    void OnBtnBuy()
    {
        var part = _season.PartCount + 1;
        UIGalleryQuestion.Ask(this, _season, part, _season.GetReward(part), Buy);
    }

    void Buy()
    {
        // The event may have begun again since the button was shown.
        if (_season.ForSaleCount == 0) OnUISetInfo();
        else ProtocolManager.I.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PurchaseContentEvent,
            new Protocol_PurchaseContentEvent.RequestParam { seasonID = _season.ID, startTicks = _season.StartTicks },
            _ => Enter(isHurried: true), error =>
            {
                if (error == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(ConstDataManager.I.Data.galleryPartCoinPrice, this.IfHere(Buy));
            });
    }

    void OnBtnGallery() => UIGallery.Open(_season);

    void OnBtnPlay() => PrePlay.ShowPrePlay(replacePopup: true);

    void OnBtnInfo() => PopupManager.I.Push(_season.EventData.guidePopupID, _season.EventData);
}
