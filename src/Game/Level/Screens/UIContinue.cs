namespace Fernwick;

/// Out of moves: coins buy more, and the first time a film brings some, too. Who gives up is told first what that costs.
public sealed class UIContinue : APopup
{
    /// Boosters in hand that would bring all that is missing cost nothing more.
    public sealed record Param(Action<bool, int> onExit, int continueCount, Func<List<int>> FindLastHope, Action<int> OnBooster);

    /// A single tap would win. It comes often, and so has other words each time.
    static readonly string[] oneTap = ["continue.one_tap", "continue.one_tap_2", "continue.one_tap_3"];

    /// What a lucky move brings: of pieces a group, of all else what lies round that.
    const int PiecesForMove = 10, HitsForMove = 3;

    /// Who has just refused knows what they want: only the second tap of a double one is not meant for the question that follows.
    const float CalmAfterRefusal = 0.3f;

    enum ContinueSequence { First = 0, Second = 1, End = 2 }

    /// What comes with the moves.
    readonly List<UIRewardIcon> _boosters = [];

    /// What the player has, in the order of its numbers: each lies on a button.
    readonly List<UIRewardIcon> _boostersInHand = [];
    readonly List<Text> _prices = [];

    /// The way out is as large as the offer, and always the lowest. Whoever has refused finds the price on a smaller button.
    readonly List<Node> _offerButtons = [], _pleaButtons = [];

    /// They lie beside the prices, unless the host pays.
    readonly List<Node> _coins = [];
    Text _titleText = null!, _moveCountText = null!, _videoText = null!, _playOnText = null!;
    Node _offer = null!, _boardView = null!, _inHand = null!, _firstSeq = null!, _secondSeq = null!, _video = null!;

    /// How the one thing is won that is missing; for who knows it, when the next film comes, or a kind word; or that the moves will hardly be enough.
    Text _howText = null!;

    /// It costs more than before, but brings more along.
    Node _dearer = null!;
    UIPanel _panel = null!;

    /// What is missing: it stays in sight beside what giving up would cost.
    readonly List<UIRemainingGoals> _goals = [];
    readonly List<Text> _remainTexts = [];
    UIInGameLostInfo _lostInfo = null!;
    UIStepUpSlot _stepUp = null!;

    ContinueSequence _continueSequence;
    bool _continue, _isShowingBoard, _hasLadder;

    /// How much longer the panel may be before it hides the purse.
    float _room = 100;

    /// What the panel is longer by: for how the last thing is won, a film, a word on prices, boosters in hand, and what would be lost.
    float _lengthOfHow = 100, _lengthOfVideo = 132, _lengthOfDearer = 70, _lengthOfHand = 104, _lengthOfLoss = 130;
    Param _param = null!;
    InGameManager _level = null!;
    ContinueData? Offer => _level.FindContinueData(0);
    int Price => Offer is { } offer ? Global.Player?.Record.GetPriceOf(offer) ?? offer.needCoin : 0;

    PopupID _popupID = PopupID.Continue;

    public override PopupID PopupID => _popupID;
    public override bool CloseAtMarginClick => false;
    public override bool ShowMarginBackground => !_isShowingBoard;

    protected override void OnUISetInfo()
    {
        _param = (Param)GetParam()!;
        _level = World.Get<InGameManager>();
        _continue = false;
        _level.Course.StopBgm();
        World.Sounds.Play("sfx_continue_enter_jingle");
        ShowOffer();
        // Who loses the first level of an evening is offered nothing from the shop.
        _hasLadder = Global.Notes?.lastLossTicks > GameTimeManager.UtcNow.AddHours(-DailyGreeting.HoursAway).Ticks;
        if (_hasLadder) _stepUp.SetInfo(ShowOffer);
        ShowSequence(IsShopInVain || IsOutOfReach && !_inHand.Active ? ContinueSequence.Second : ContinueSequence.First);
        // Nobody has spoken of giving up yet.
        if (_continueSequence == ContinueSequence.Second) _titleText.Key = "continue.title";
    }

    /// Who came back from the shop without coins is told at once what giving up would cost: then one touch is enough for it.
    /// Nobody is sent there and back for ever: after a second time the way out stands first, also where nothing would be lost.
    /// Who can win with boosters needs no coins.
    bool IsShopInVain => IsTooDear && !_inHand.Active && (_level.ShopRefusals > 1 || _level.ShopRefusals == 1 && _lostInfo.SetInfo(_level));

    /// More of one thing is missing than the moves would bring: nobody should pay for that by the largest button, nor refuse twice, nor see a film
    /// for it.
    bool IsOutOfReach => _level.GoalManager.OpenGoals.Exists(goal => _level.GoalManager.CountHitsLeft(goal)
        > (Offer?.moveCount ?? 0) * (ElementResManager.GetElementResource(goal.ID)?.IsPiece() is true ? PiecesForMove : HitsForMove));

    /// Also after a visit to the shop, which changes the purse.
    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        ShowOffer();
        ShowVideo();
        if (fromPopupID != PopupID.Shop || !IsTooDear) return;
        _level.ShopRefusals++;
        if (_continueSequence != ContinueSequence.First) return;
        if (IsShopInVain) AskAgain(CalmSeconds);
        else CalmDown();
    }

    /// They are remembered with the level: who has closed the game meanwhile goes on with what was earned.
    int SeenVideos
    {
        get => _level.GoalManager.Continues.seenVideos;
        set
        {
            _level.GoalManager.Continues.seenVideos = value;
            WaitingLevel.Save(_level);
        }
    }

    protected override void OnUIPush()
    {
        if (LevelCalls.IsContinuePaid(_param.continueCount)) Continue();
        else if (SeenVideos > 0) GoOnAfterVideo();
    }

    bool IsTooDear => Global.Player?.NotEnoughCurrency(CurrencyType.Coin, Price) is true;

    void ShowOffer()
    {
        var offer = Offer ?? new();
        _moveCountText.Value = $"+{offer.moveCount}";
        _playOnText.Value = StringDataManager.I.GetString("continue.play_on_with", offer.moveCount);
        foreach (var coin in _coins) coin.Active = Price > 0;
        foreach (var price in _prices)
            if (Price > 0) price.SetNumber(Price);
            else price.Key = "common.ui_free";
        for (var i = 0; i < _boosters.Count; i++)
        {
            _boosters[i].Node.Active = i < offer.rewardPrePlayBoosterTypes.Length;
            if (!_boosters[i].Node.Active) continue;
            var count = offer.rewardPrePlayBoosterCounts[i];
            _boosters[i].SetInfo(new(PrePlayBoosters.PictureOf(offer.rewardPrePlayBoosterTypes[i]), count > 1 ? $"×{count}" : ""));
        }
        foreach (var goals in _goals) goals.SetInfo(_level.GoalManager);
        foreach (var text in _remainTexts) text.Value = Remaining;
        ShowHow();
        ShowBoostersInHand();
        FitPanel();
    }

    /// One bear may still want two hits, and honey grows on in moves that were paid for.
    string Remaining
    {
        get
        {
            var goals = _level.GoalManager;
            var (things, hits) = (goals.GetRemainGoalTotal(), goals.CountHitsLeft());
            if (goals.IsGrowing) return StringDataManager.I.GetString("continue.remain_growing", things);
            if (goals.IsOneTapLeft)
                return StringDataManager.I.GetString(oneTap[(_level.StartInfo.releaseLevel + _param.continueCount) % oneTap.Length]);
            return things == 1 && hits > 1 ? StringDataManager.I.GetString("continue.remain_hits", hits)
                : StringDataManager.I.GetString("continue.remain", things);
        }
    }

    void ShowHow()
    {
        if (IsOutOfReach)
        {
            (_howText.Node.Active, _howText.Value) = (true, StringDataManager.I.GetString("continue.out_of_reach", Offer?.moveCount ?? 0));
            return;
        }
        var goalID = UIRemainingGoals.FindLast(_level.GoalManager);
        // Rounds of the arena come to everybody unseen.
        var isKnown = goalID == 0 || UIRemainingGoals.IsKnown(goalID) && _level.StartInfo.levelCategoryID != LevelCategory.ALLSTARARENA;
        var minutes = isKnown && Price > 0 && _level.FindContinueData(1) is not null ? Videos.MinutesLeft(ADManager.SUFFIX_G1) : 0;
        _howText.Node.Active = (goalID != 0 || minutes > 0) && _continueSequence == ContinueSequence.First;
        if (!_howText.Node.Active) return;
        if (minutes > 0) _howText.Value = StringDataManager.I.GetString("continue.next_video", minutes);
        else _howText.Key = isKnown ? "continue.known" : DataManager.I.GetElementGoalData(goalID)?.descriptionID ?? "";
    }

    void ShowBoostersInHand()
    {
        var boosters = _param.FindLastHope();
        for (var i = 0; i < _boostersInHand.Count; i++)
        {
            var (id, icon) = (i + 1, _boostersInHand[i]);
            icon.Node.FindUp<UIButton>()!.Node.Active = boosters.Contains(id);
            if (!boosters.Contains(id) || DataManager.I.GetBoosterData(id) is not { } data) continue;
            var count = _level.BoosterManager.GetBoosterCount(id);
            icon.SetInfo(new(Picture.Get(data.icon), count > 1 ? $"{count}" : ""));
        }
        _inHand.Active = boosters.Count > 0;
    }

    protected override void OnEnable() => UpdateManager.I?.AddDistributedUpdateFunction(LookForVideo);
    protected override void OnDisable() => UpdateManager.I?.RemoveDistributedUpdateFunction(LookForVideo);

    /// Whoever has just come back to the level is here before the first film is loaded.
    void LookForVideo()
    {
        if (PopupData is not null && !_video.Active) ShowVideo();
    }

    void ShowVideo()
    {
        var reward = _level.FindContinueData(1);
        // There is no room for both, and boosters are enough.
        _video.Active = !_inHand.Active && Price > 0 && reward is not null && !IsOutOfReach && Videos.CanWatchVideo(ADManager.SUFFIX_G1);
        if (_video.Active) _videoText.Value = StringDataManager.I.GetString("continue.video", reward!.moveCount);
        FitPanel();
    }

    /// Whatever it offers, the buttons stay where they were the last time: nobody buys where they used to refuse.
    void FitPanel()
    {
        var loss = _secondSeq.Active ? _lengthOfLoss : 0;
        // The purse stays in sight: what is said again in the level gives way first.
        _howText.Node.Active &= LengthOfOffer <= _room;
        _dearer.Active &= LengthOfOffer <= _room;
        _panel.Stretch(LengthOfOffer + loss, 0);
    }

    float LengthOfOffer => (_howText.Node.Active ? _lengthOfHow : 0) + (_video.Active ? _lengthOfVideo : 0) + (_dearer.Active ? _lengthOfDearer : 0)
        + (_inHand.Active ? _lengthOfHand : 0);

    void ShowSequence(ContinueSequence sequence)
    {
        _continueSequence = sequence;
        _titleText.Key = sequence == ContinueSequence.First ? "continue.title_offer" : "continue.title_lose";
        var isOffer = sequence == ContinueSequence.First;
        // Where nothing is lost and a win would bring nothing, the offer is what there is to see all the same.
        _secondSeq.Active = !isOffer && (_lostInfo.SetInfo(_level) || _lostInfo.HasStake);
        _firstSeq.Active = !_secondSeq.Active;
        foreach (var button in _offerButtons) button.Active = isOffer;
        foreach (var button in _pleaButtons) button.Active = !isOffer;
        _dearer.Active = isOffer && Offer?.needCoin > DataManager.I.FindContinueData(0, 0)?.needCoin;
        ShowHow();
        ShowBoostersInHand();
        _stepUp.Node.Active = isOffer && _hasLadder;
        ShowVideo();
    }

    // ---- a look at the board before the answer

    void OnBtnShowBoard() => ShowBoard(true);

    /// The next tap would lie on what is there again.
    void OnBtnHideBoard()
    {
        ShowBoard(false);
        CalmDown();
    }

    void ShowBoard(bool isShown)
    {
        _isShowingBoard = isShown;
        (_offer.Active, _stepUp.Node.Active, _boardView.Active) =
            (!isShown, !isShown && _hasLadder && _continueSequence == ContinueSequence.First, isShown);
        PopupManager.I.UpdateSiblings();
    }

    // ---- on

    void OnBtnPlayOn()
    {
        if (Offer is null || Global.Player is null) return;
        if (IsTooDear) Shop.OpenForCoins(Price, OnBtnPlayOn);
        else Continue();
    }

    void OnBtnShowRewardVideoContinue1() => Videos.WatchVideo(ADManager.SUFFIX_G1, () =>
    {
        SeenVideos = 1;
        GoOnAfterVideo();
    });

    void GoOnAfterVideo()
    {
        if (SeenVideos > 1 || _level.FindContinueData(2) is null || !Videos.CanWatchVideo(ADManager.SUFFIX_G2)) Continue();
        else PopupManager.I.Push(_level.StartInfo.PopupOf(PopupID.ContinueAd), new UIContinueAd.Param(_level, isSeen =>
        {
            if (isSeen) SeenVideos = 2;
            Continue();
        }));
    }

    /// For coins, unless films were watched.
    void Continue() => LevelCalls.CallProtocol_ContinueInGame(_param.continueCount, SeenVideos, error =>
    {
        if (error == ProtocolErrorCode.Success) PlayOn();
        else if (error == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(Price, OnBtnPlayOn);
    });

    void PlayOn()
    {
        LevelLogs.SendContinueLog(_level);
        _continue = true;
        _continueSequence = ContinueSequence.End;
        _level.Course.PlayBgm();
        World.Sounds.Play("sfx_continue_ok_jingle");
        Pop();
    }

    /// Without a move, and at no price.
    void OnBtnBooster(int boosterID)
    {
        Pop();
        _param.OnBooster(boosterID);
    }

    // ---- or not

    protected override bool CanClosePopup() => false;

    public override void OnBtnClose()
    {
        if (_continueSequence == ContinueSequence.First && _lostInfo.SetInfo(_level))
        {
            AskAgain(CalmAfterRefusal);
            return;
        }
        Global.ChangeNotes(static notes => notes.lastLossTicks = GameTimeManager.UtcNow.Ticks);
        Pop();
        _level.Decline();
    }

    /// The X and the back key put the offer aside. Where that would be the end without another question, they show the board: only words give a level
    /// up.
    void OnBtnAside()
    {
        if (_continueSequence == ContinueSequence.First && _lostInfo.SetInfo(_level)) OnBtnClose();
        else OnBtnShowBoard();
    }

    void AskAgain(float calmSeconds)
    {
        World.Sounds.Play("sfx_continue_show_again");
        ShowSequence(ContinueSequence.Second);
        CalmDown(calmSeconds);
    }

    protected override bool OnUIBtnEscape()
    {
        if (_isShowingBoard) OnBtnHideBoard();
        else OnBtnAside();
        return true;
    }

    protected override void OnUIPop() => _param.onExit(_continue, SeenVideos);

    /// Some automatic players pay only when they have heard what giving up would cost.
    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        var refusesFirst = _continueSequence == ContinueSequence.First && _lostInfo.SetInfo(_level) && World.Random.Range(0, 2) == 0;
        if (_param.continueCount < autoPlayData.continueCount && !refusesFirst) OnBtnPlayOn();
        else OnBtnClose();
        return true;
    }
}

public sealed partial class PlayerNotes
{
    /// When a level was given up for want of moves.
    public long lastLossTicks;
}
