namespace Fernwick;

/// <summary>The popup when the moves are used up. It first offers more moves, and before the player gives up, it shows what that costs.</summary>
public sealed partial class UIContinue : APopup
{
    /// <summary>`FindLastHope`: returns the player's boosters if they can still win the level; `OnBooster`:
    /// called with the one that the player chooses.</summary>
    public sealed record Param(Action<bool, int> onExit, int continueCount, Func<List<int>> FindLastHope, Action<int> OnBooster);

    /// <summary>Seconds without a touch until the question about giving up reacts to touches:
    /// just enough to ignore the second tap of a double tap.</summary>
    const float CalmAfterRefusal = 0.3f;

    /// <summary>The question of the popup: whether to buy moves, or whether to really give up. `None` once moves are paid for.</summary>
    enum Question { Buy, GiveUp, None }

    // ---- the offer

    /// <summary>Power-ups that come with the moves.</summary>
    readonly List<UIRewardIcon> _boosters = [];
    readonly List<Text> _prices = [];

    /// <summary>The coins beside the prices, hidden if the continue is free.</summary>
    readonly List<Node> _coins = [];
    Text _titleText = null!, _moveCountText = null!, _videoText = null!, _playOnText = null!, _howText = null!;
    Node _video = null!;

    /// <summary>Notice that this continue costs more than the first one, but also brings more.</summary>
    Node _dearer = null!;
    UIBoostersInHand _inHand = null!;
    UIStepUpSlot _stepUp = null!;

    // ---- the two questions, which share most of the panel

    /// <summary>`_buttonsToBuy`: buttons of the offer of more moves.
    /// `_buttonsToGiveUp`: buttons of the question about giving up, with the price on a smaller button.</summary>
    readonly List<Node> _buttonsToBuy = [], _buttonsToGiveUp = [];
    Node _firstSeq = null!, _secondSeq = null!;
    UIInGameLostInfo _lostInfo = null!;

    /// <summary>The open goals, shown in both questions.</summary>
    readonly List<UIRemainingGoals> _goals = [];
    readonly List<Text> _remainTexts = [];

    // ---- the panel, and the strip that replaces it while the player looks at the board

    UIPanel _panel = null!;
    Node _contents = null!, _boardView = null!;
    UICloseAreaAtBottom _closeArea = null!;

    /// <summary>Length by which the panel can grow before it covers the player's coins.</summary>
    float _room = 100;

    /// <summary>Extra length of the panel for each part, in this order: the explanation of the last goal, a video, the notice about the price, the
    /// player's boosters, and what would be lost.</summary>
    float _lengthOfHow = 100, _lengthOfVideo = 132, _lengthOfDearer = 70, _lengthOfHand = 104, _lengthOfLoss = 110;

    Param _param = null!;
    InGameManager _level = null!;
    ContinueOffer _offer = null!;
    Question _question;
    bool _isPaid, _isShowingBoard, _hasLadder;
    PopupID _popupID = PopupID.Continue;

    public override PopupID PopupID => _popupID;
    public override bool CloseAtMarginClick => false;
    public override bool ShowMarginBackground => !_isShowingBoard;

    protected override void OnUISetInfo()
    {
        _param = (Param)GetParam()!;
        _level = World.Get<InGameManager>();
        _offer = new(_level, _param.continueCount);
        _isPaid = false;
        _level.Course.PlayJingle("sfx_continue_enter_jingle");
        ShowOffer();
        // Offer nothing from the shop for the first lost level after a break.
        _hasLadder = Global.Notes?.lastLossTicks > GameTimeManager.UtcNow.AddHours(-DailyGreeting.HoursAway).Ticks;
        if (_hasLadder) _stepUp.SetInfo(ShowOffer);
        Ask(IsShopInVain || _offer.IsOutOfReach && !_inHand.Node.Active ? Question.GiveUp : Question.Buy);
        // The player hasn't refused yet, so the title must not speak of giving up.
        if (_question == Question.GiveUp) _titleText.Key = "continue.title";
    }

    /// <summary>True if the player can't pay, and has come back from the shop without enough coins: twice, or once if giving up would cost something.
    /// The popup then begins with the question about giving up, so that one tap is enough to give up.</summary>
    bool IsShopInVain => _offer.IsTooDear && !_inHand.Node.Active
        && (_level.ShopRefusals > 1 || _level.ShopRefusals == 1 && _lostInfo.SetInfo(_level));

    /// <summary>Called when another popup has closed, such as the shop, where the player may have bought coins.</summary>
    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        ShowOffer();
        ShowVideo();
        if (fromPopupID != PopupID.Shop || !_offer.IsTooDear) return;
        _level.ShopRefusals++;
        if (_question != Question.Buy) return;
        if (IsShopInVain) AskAgain(CalmSeconds);
        else CalmDown();
    }

    protected override void OnUIPop() => _param.onExit(_isPaid, SeenVideos);

    // ---- contents of the panel

    void Ask(Question question)
    {
        _question = question;
        var isOffer = question == Question.Buy;
        _titleText.Key = isOffer ? "continue.title_offer" : "continue.title_lose";
        // If nothing would be lost, and a win would bring nothing special, keep showing the offer.
        _secondSeq.Active = !isOffer && (_lostInfo.SetInfo(_level) || _lostInfo.HasStake);
        _firstSeq.Active = !_secondSeq.Active;
        foreach (var button in _buttonsToBuy) button.Active = isOffer;
        foreach (var button in _buttonsToGiveUp) button.Active = !isOffer;
        _dearer.Active = isOffer && _offer.IsDearerThanFirst;
        ShowHow();
        ShowBoostersInHand();
        _stepUp.Node.Active = isOffer && _hasLadder;
        ShowVideo();
    }

    void ShowOffer()
    {
        var row = _offer.Row ?? new();
        _moveCountText.Value = $"+{row.moveCount}";
        _playOnText.Value = StringDataManager.I.GetString("continue.play_on_with", row.moveCount);
        foreach (var coin in _coins) coin.Active = _offer.Price > 0;
        foreach (var price in _prices)
            if (_offer.Price > 0) price.SetNumber(_offer.Price);
            else price.Key = "common.ui_free";
        for (var i = 0; i < _boosters.Count; i++)
        {
            _boosters[i].Node.Active = i < row.rewardPrePlayBoosterTypes.Length;
            if (!_boosters[i].Node.Active) continue;
            var count = row.rewardPrePlayBoosterCounts[i];
            _boosters[i].SetInfo(new(PrePlayBoosterPictures.Of(row.rewardPrePlayBoosterTypes[i]), count > 1 ? $"×{count}" : ""));
        }
        foreach (var goals in _goals) goals.SetInfo(_level.GoalManager);
        foreach (var text in _remainTexts) text.Value = _offer.DescribeMissing();
        ShowHow();
        ShowBoostersInHand();
        FitPanel();
    }

    /// <summary>In the first question, says how the level can still be won.
    /// If the new moves can't be enough, says that instead, in both questions.</summary>
    void ShowHow()
    {
        _howText.Value = _offer.IsOutOfReach ? StringDataManager.I.GetString("continue.out_of_reach", _offer.Moves)
            : _question == Question.Buy ? _offer.DescribeWay() : "";
        _howText.Node.Active = _howText.Value != "";
    }

    void ShowBoostersInHand() => _inHand.SetInfo(_level, _param.FindLastHope());

    /// <summary>Fits the panel to its parts. The buttons always stay in the same place, so that nobody buys by mistake.</summary>
    void FitPanel()
    {
        var loss = _secondSeq.Active ? _lengthOfLoss : 0;
        // Never cover the player's coins. First leave out the explanation, which the level shows again.
        _howText.Node.Active &= LengthOfOffer <= _room;
        _dearer.Active &= LengthOfOffer <= _room;
        _panel.Stretch(LengthOfOffer + loss, 0);
    }

    float LengthOfOffer => (_howText.Node.Active ? _lengthOfHow : 0) + (_video.Active ? _lengthOfVideo : 0) + (_dearer.Active ? _lengthOfDearer : 0)
        + (_inHand.Node.Active ? _lengthOfHand : 0);

    // ---- a look at the board before the answer

    void OnBtnShowBoard() => ShowBoard(true);

    /// <summary>Shows the popup again after a look at the board. Ignores taps for a moment, because the buttons are back under the finger.</summary>
    void OnBtnHideBoard()
    {
        ShowBoard(false);
        CalmDown();
    }

    void ShowBoard(bool isShown)
    {
        _isShowingBoard = isShown;
        (_contents.Active, _stepUp.Node.Active, _boardView.Active) =
            (!isShown, !isShown && _hasLadder && _question == Question.Buy, isShown);
        _closeArea.Refresh(showDifficulty: true);
        PopupManager.I.UpdateSiblings();
    }

    // ---- the other answers

    /// <summary>Goes on with one of the player's boosters, without new moves.</summary>
    void OnBtnBooster(int boosterID)
    {
        Pop();
        _param.OnBooster(boosterID);
    }

    protected override bool CanClosePopup() => false;

    /// <summary>Gives up the level. Asks once more if that would cost something.</summary>
    public override void OnBtnClose()
    {
        if (NeedsSecondQuestion)
        {
            AskAgain(CalmAfterRefusal);
            return;
        }
        Global.ChangeNotes(static notes => notes.lastLossTicks = GameTimeManager.UtcNow.Ticks);
        Pop();
        _level.Decline();
    }

    bool NeedsSecondQuestion => _question == Question.Buy && _lostInfo.SetInfo(_level);

    /// <summary>Called by the X and the back key, which never give up a level:
    /// they first show what the player would lose, if anything, and then the board.</summary>
    void OnBtnAside()
    {
        if (NeedsSecondQuestion) OnBtnClose();
        else OnBtnShowBoard();
    }

    void AskAgain(float calmSeconds)
    {
        World.Sounds.Play("sfx_continue_show_again");
        Ask(Question.GiveUp);
        CalmDown(calmSeconds);
    }

    protected override bool OnUIBtnEscape()
    {
        if (_isShowingBoard) OnBtnHideBoard();
        else OnBtnAside();
        return true;
    }

    /// <summary>Automatic players pay at the first question, or sometimes only at the second one.</summary>
    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        var refusesFirst = NeedsSecondQuestion && World.Random.Range(0, 2) == 0;
        if (_param.continueCount < autoPlayData.continueCount && !refusesFirst) OnBtnPlayOn();
        else OnBtnClose();
        return true;
    }
}

public sealed partial class PlayerNotes
{
    /// <summary>Time of the last level that the player gave up when the moves were used up, in UTC ticks.</summary>
    public long lastLossTicks;
}
