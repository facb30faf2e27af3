namespace Fernwick;

/// The popup when the moves are used up. The player can buy more for coins, or get some for a video the first time. Before giving up, the player sees
/// what that costs.
public sealed class UIContinue : APopup
{
    /// `FindLastHope`: returns the player's boosters if they can still win the level; `OnBooster`: called with the one that the player chooses.
    public sealed record Param(Action<bool, int> onExit, int continueCount, Func<List<int>> FindLastHope, Action<int> OnBooster);

    /// Texts if a single tap would win. That happens often, so they take turns.
    static readonly string[] _oneTap = ["continue.one_tap", "continue.one_tap_2", "continue.one_tap_3"];

    /// What a lucky move can bring: pieces of one group, or hits on what lies around it.
    const int PiecesForMove = 10, HitsForMove = 3;

    /// Seconds without a touch until the second question accepts one: just enough to ignore the second tap of a double tap.
    const float CalmAfterRefusal = 0.3f;

    enum ContinueSequence { First = 0, Second = 1, End = 2 }

    /// Power-ups that come with the moves.
    readonly List<UIRewardIcon> _boosters = [];

    /// The player's boosters by their IDs, each on a button.
    readonly List<UIRewardIcon> _boostersInHand = [];
    readonly List<Text> _prices = [];

    /// The buttons of the first question (the offer), and of the second one (before giving up). The way out is always the lowest button. In the
    /// second question, the price is on a smaller button.
    readonly List<Node> _offerButtons = [], _pleaButtons = [];

    /// The coins beside the prices, hidden if the continue is free.
    readonly List<Node> _coins = [];
    Text _titleText = null!, _moveCountText = null!, _videoText = null!, _playOnText = null!;
    Node _offer = null!, _boardView = null!, _inHand = null!, _firstSeq = null!, _secondSeq = null!, _video = null!;

    /// Says how to win the last thing that is missing. Players who know that see when the next video is available, or a kind word. If more is missing
    /// than the moves can bring, says that instead.
    Text _howText = null!;

    /// Says that this continue costs more than the first one, but also brings more.
    Node _dearer = null!;
    UIPanel _panel = null!;

    /// The open goals, shown in both questions.
    readonly List<UIRemainingGoals> _goals = [];
    readonly List<Text> _remainTexts = [];
    UIInGameLostInfo _lostInfo = null!;
    UICloseAreaAtBottom _closeArea = null!;
    UIStepUpSlot _stepUp = null!;

    ContinueSequence _continueSequence;
    bool _continue, _isShowingBoard, _hasLadder;

    /// How much longer the panel can get before it covers the player's coins.
    float _room = 100;

    /// Extra length of the panel for each part: the explanation of the last goal, a video, the text about the price, boosters, and what would be
    /// lost.
    float _lengthOfHow = 100, _lengthOfVideo = 132, _lengthOfDearer = 70, _lengthOfHand = 104, _lengthOfLoss = 110;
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
        // Offer nothing from the shop for the first lost level after a break.
        _hasLadder = Global.Notes?.lastLossTicks > GameTimeManager.UtcNow.AddHours(-DailyGreeting.HoursAway).Ticks;
        if (_hasLadder) _stepUp.SetInfo(ShowOffer);
        ShowSequence(IsShopInVain || IsOutOfReach && !_inHand.Active ? ContinueSequence.Second : ContinueSequence.First);
        // The player hasn't refused yet, so the title must not speak of giving up.
        if (_continueSequence == ContinueSequence.Second) _titleText.Key = "continue.title";
    }

    /// True if the player can't pay, and has come back from the shop without coins. Then the second question comes at once, so that one tap is enough
    /// to give up: after the first visit if that would cost something, after the second visit always.
    bool IsShopInVain => IsTooDear && !_inHand.Active && (_level.ShopRefusals > 1 || _level.ShopRefusals == 1 && _lostInfo.SetInfo(_level));

    /// True if more is missing than the new moves can bring. Then nobody should pay by the largest button, refuse twice, or watch a video for it.
    bool IsOutOfReach => _level.GoalManager.OpenGoals.Exists(goal => _level.GoalManager.CountHitsLeft(goal)
        > (Offer?.moveCount ?? 0) * (ElementResManager.GetElementResource(goal.ID)?.IsPiece() is true ? PiecesForMove : HitsForMove));

    /// Called also after a visit to the shop, where the player may have bought coins.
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

    /// Videos that the player has watched for this continue. Saved with the level, so that the moves are not lost if the game is closed meanwhile.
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
            _boosters[i].SetInfo(new(PrePlayBoosterPictures.Of(offer.rewardPrePlayBoosterTypes[i]), count > 1 ? $"×{count}" : ""));
        }
        foreach (var goals in _goals) goals.SetInfo(_level.GoalManager);
        foreach (var text in _remainTexts) text.Value = Remaining;
        ShowHow();
        ShowBoostersInHand();
        FitPanel();
    }

    /// Text for what is missing. Counts the hits if it is a single element, and warns of elements that still spread.
    string Remaining
    {
        get
        {
            var goals = _level.GoalManager;
            var (things, hits) = (goals.GetRemainGoalTotal(), goals.CountHitsLeft());
            if (goals.IsGrowing) return StringDataManager.I.GetString("continue.remain_growing", things);
            if (goals.IsOneTapLeft)
                return StringDataManager.I.GetString(_oneTap[(_level.StartInfo.releaseLevel + _param.continueCount) % _oneTap.Length]);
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
        // The levels of the arena are new to all players, so explain the goal to everybody.
        var isKnown = goalID == 0 || UIRemainingGoals.IsKnown(goalID) && _level.StartInfo.levelCategoryID != LevelCategory.AllStarArena;
        var minutes = isKnown && Price > 0 && _level.FindContinueData(1) is not null ? Videos.MinutesLeft(ADManager.SuffixG1) : 0;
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

    /// Called regularly: right after the start of the game, no video is loaded yet.
    void LookForVideo()
    {
        if (PopupData is not null && !_video.Active) ShowVideo();
    }

    void ShowVideo()
    {
        var reward = _level.FindContinueData(1);
        // There is no room for both, and the boosters are enough to win.
        _video.Active = !_inHand.Active && Price > 0 && reward is not null && !IsOutOfReach && Videos.CanWatchVideo(ADManager.SuffixG1);
        if (_video.Active) _videoText.Value = StringDataManager.I.GetString("continue.video", reward!.moveCount);
        FitPanel();
    }

    /// Fits the panel to its parts. The buttons always stay in the same place, so that nobody buys by mistake.
    void FitPanel()
    {
        var loss = _secondSeq.Active ? _lengthOfLoss : 0;
        // Never cover the player's coins. First leave out the explanation, which the level shows again.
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
        // If nothing would be lost, and a win would bring nothing special, keep showing the offer.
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

    /// Ignore taps for a moment: the buttons are back under the finger.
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
        _closeArea.Refresh(showDifficulty: true);
        PopupManager.I.UpdateSiblings();
    }

    // ---- continuing

    void OnBtnPlayOn()
    {
        if (Offer is null || Global.Player is null) return;
        if (IsTooDear) Shop.OpenForCoins(Price, OnBtnPlayOn);
        else Continue();
    }

    void OnBtnShowRewardVideoContinue1() => Videos.WatchVideo(ADManager.SuffixG1, () =>
    {
        SeenVideos = 1;
        GoOnAfterVideo();
    });

    void GoOnAfterVideo()
    {
        if (SeenVideos > 1 || _level.FindContinueData(2) is null || !Videos.CanWatchVideo(ADManager.SuffixG2)) Continue();
        else PopupManager.I.Push(_level.StartInfo.PopupOf(PopupID.ContinueAd), new UIContinueAd.Param(_level, isSeen =>
        {
            if (isSeen) SeenVideos = 2;
            Continue();
        }));
    }

    /// Pays for the continue with coins, unless videos were watched for it.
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
        World.Sounds.Play("sfx_continue_ok_jingle");
        _level.Course.PlayBgm();
        Pop();
    }

    /// Goes on with one of the player's boosters, without new moves.
    void OnBtnBooster(int boosterID)
    {
        Pop();
        _param.OnBooster(boosterID);
    }

    // ---- giving up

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

    /// Called by the X and by the back key. Where giving up would need no second question, they show the board instead: only a button with words
    /// gives up a level.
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

    /// Automatic players pay at the first question, or sometimes only at the second one.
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
    /// When the player last gave up a level without moves, in UTC ticks.
    public long lastLossTicks;
}
