namespace Fernwick;

/// Out of moves: coins buy more. Who gives up is told first what that costs.
public sealed class UIContinue : APopup
{
    public sealed record Param(Action<bool, int> onExit, int continueCount);

    /// So little is missing that it is worth saying.
    const int MostForFew = 5;

    enum ContinueSequence { First = 0, Second = 1, End = 2 }

    /// What comes with the moves.
    readonly List<Image> _boosters = [];
    Text _titleText = null!, _moveCountText = null!, _remainText = null!, _priceText = null!;
    Node _offer = null!, _boardView = null!, _firstSeq = null!, _secondSeq = null!;
    UIRemainingGoals _goals = null!;
    UIInGameLostInfo _lostInfo = null!;

    ContinueSequence _continueSequence;
    bool _continue, _isShowingBoard;
    Param _param = null!;
    InGameManager _level = null!;
    ContinueData? Offer => _level.FindContinueData(0);

    public override PopupID PopupID => PopupID.Continue;
    public override bool CloseAtMarginClick => false;
    public override bool ShowMarginBackground => !_isShowingBoard;

    protected override void OnUISetInfo()
    {
        _param = (Param)GetParam()!;
        _level = World.Get<InGameManager>();
        _continue = false;
        _level.Logic.StopBgm();
        World.Sounds.Play("sfx_continue_enter_jingle");
        ShowOffer();
        ShowSequence(ContinueSequence.First);
    }

    void ShowOffer()
    {
        var offer = Offer ?? new();
        _moveCountText.Value = $"+{offer.moveCount}";
        _priceText.SetNumber(offer.needCoin);
        for (var i = 0; i < _boosters.Count; i++)
        {
            var has = i < offer.rewardPrePlayBoosterTypes.Length;
            _boosters[i].Node.Active = has;
            if (has) _boosters[i].Picture = PrePlayBoosters.PictureOf(offer.rewardPrePlayBoosterTypes[i]);
        }
        var missing = _goals.SetInfo(_level.GoalManager);
        _remainText.Value = StringDataManager.I.GetString(missing <= MostForFew ? "continue.remain_few" : "continue.remain", missing);
    }

    void ShowSequence(ContinueSequence sequence)
    {
        _continueSequence = sequence;
        _titleText.Key = sequence == ContinueSequence.First ? "continue.title" : "continue.title_lose";
        _firstSeq.Active = sequence == ContinueSequence.First;
        _secondSeq.Active = sequence == ContinueSequence.Second;
    }

    // ---- a look at the board before the answer

    void OnBtnShowBoard() => ShowBoard(true);
    void OnBtnHideBoard() => ShowBoard(false);

    void ShowBoard(bool isShown)
    {
        _isShowingBoard = isShown;
        (_offer.Active, _boardView.Active) = (!isShown, isShown);
        PopupManager.I.UpdateSiblings();
    }

    // ---- on

    void OnBtnPlayOn()
    {
        if (Offer is not { } offer || Global.ServerUserInfo is not { } player) return;
        if (player.NotEnoughCurrency(CurrencyType.Coin, offer.needCoin)) Shop.OpenForCoins(offer.needCoin);
        else MainAssetCommon.CallProtocol_ContinueInGame(_param.continueCount, error =>
        {
            if (error == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(offer.needCoin);
            else if (error == ProtocolErrorCode.Success) PlayOn();
        });
    }

    void PlayOn()
    {
        _continue = true;
        _continueSequence = ContinueSequence.End;
        _level.Logic.PlayBgm();
        World.Sounds.Play("sfx_continue_ok_jingle");
        Pop();
    }

    // ---- or not

    protected override bool CanClosePopup() => false;

    public override void OnBtnClose()
    {
        if (_continueSequence == ContinueSequence.First && _lostInfo.SetInfo(_level.StartInfo))
        {
            World.Sounds.Play("sfx_continue_show_again");
            ShowSequence(ContinueSequence.Second);
            return;
        }
        Pop();
        _level.Decline();
    }

    protected override bool OnUIBtnEscape()
    {
        if (_isShowingBoard) OnBtnHideBoard();
        else OnBtnClose();
        return true;
    }

    protected override void OnUIPop() => _param.onExit(_continue, 0);

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (_param.continueCount < autoPlayData.continueCount) OnBtnPlayOn();
        else OnBtnClose();
        return true;
    }
}
