namespace Fernwick;

/// <summary>A part of the picture. It is open, or wrapped with its reward and price on it.</summary>
public sealed class UISeasonPicturePart : Component
{
    /// <summary>Time to look at the new part before the reward covers it.</summary>
    const float LookSeconds = 1.5f;

    Node _wrap = null!, _check = null!, _edge = null!, _sparks = null!, _buy = null!;

    /// <summary>Two kinds of wrapping. The tissue lets the picture shine through, so that players see what they pay for.</summary>
    Node _paper = null!, _tissue = null!;
    UICountGauge _wins = null!;
    Node _coins = null!;
    Text _textPrice = null!, _coinPriceText = null!;
    UIRewardRow _rewardRow = null!;
    UISaleBadge _saleBadge = null!;
    ClipPlayer _animation = null!;

    SeasonPicture _season = null!;
    ContentsEventFrameDealData _frame = null!;
    ShopItemData? _item;
    int _order;

    /// <summary>True if the player has touched this part too early, while another one was unwrapped. This part is then unwrapped next.</summary>
    bool _isAwaited;

    /// <summary>Place of the button on the screen when the popup was last in front.</summary>
    Box _place;

    protected override void OnEnable()
    {
        _isAwaited = false;
        IAPManager.I?.HandedOver += OnHandedOver;
    }

    protected override void OnDisable() => IAPManager.I?.HandedOver -= OnHandedOver;

    protected override void OnUpdate()
    {
        if (!_buy.IsActive || !_frame.IsFreeItem || IsForSale || PopupManager.I.GetCurrPopupData() is not { } top) return;
        var isInFront = top.Popup == Popup;
        if (isInFront) _place = _buy.Rect!.WorldBox;
        if (!isInFront || TopDimmer.I.IsInTheWay || ProtocolManager.I.IsRunning)
            _isAwaited |= (isInFront || top.PopupID == PopupID.Reward) && World.Input.WentDown && _place.Contains(World.Input.PointerPosition);
        else if (_isAwaited)
        {
            _isAwaited = false;
            Purchase();
        }
    }

    /// <summary>Hides the button once the store has sold the part. The part is unwrapped after the player has seen the goods.</summary>
    void OnHandedOver(ShopItemData item) => _buy.Active &= item.ID != _item?.ID;

    public void Set(SeasonPicture season, int order)
    {
        (_season, _order) = (season, order);
        var isOpen = season.HasFrame(order);
        _wrap.Active = !isOpen;
        // Marks and edges are only shown until the whole picture is open.
        _check.Active = _edge.Active = isOpen && season.WrappedFrames.Any();
        if (season.WrappedFrames.FirstOrDefault(frame => frame.order == order) is not { } frame) return;
        _frame = frame;
        var isForSale = IsForSale;
        _buy.Active = isForSale ? season.IsNextForSale(frame) : season.IsStarted && season.IsReady(frame);
        _wins.Node.Active = !_buy.Active && !isForSale;
        _buy.Find<UIButton>()!.IsPrimary = frame.IsFreeItem && !isForSale;
        (_coins.Active, _textPrice.Node.Active) = (isForSale, !isForSale);
        _coinPriceText.SetNumber(season.EventData.PartPrice);
        (_paper.Active, _tissue.Active) = (!isForSale, isForSale);
        _wins.Show(season.WinCount, frame.winCount);
        var product = DataManager.I.GetIAPData(frame.iapID);
        _item = product is null ? null : DataManager.I.GetShopItemDataByProductID(product.productID);
        _saleBadge.SetInfo(_item);
        _textPrice.Value = product is null ? StringDataManager.I.GetString("season.picture.unwrap") : Prices.GetPriceString(product);
        _rewardRow.SetInfo(Reward);
    }

    /// <summary>True if coins can open this part, now or after the parts before it.</summary>
    bool IsForSale => _season.IsForSale(_frame);

    /// <summary>Parts that are sold for money have the reward of their shop item.</summary>
    GameRewardData? Reward => DataManager.I.GetRewardData(_item is null || IsForSale ? _frame.rewardID : _item.rewardID);

    /// <summary>Asks before coins are paid. If money is paid, the store asks.</summary>
    void OnBtnPurchase()
    {
        if (IsForSale) UIGalleryQuestion.Ask(Popup, _season, _order, Reward, Purchase);
        else Purchase();
    }

    UISeasonPicture Popup => Node.FindUp<UISeasonPicture>()!;

    /// <summary>Unwraps the part. For money, the store takes the payment and shows the goods.</summary>
    void Purchase()
    {
        // The event may have begun or ended since the button was shown, for example if a server has corrected the clock.
        Popup.Refresh();
        if (!_buy.IsActive) return;
        ProtocolManager.I.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PurchaseContentEvent,
            new Protocol_PurchaseContentEvent.RequestParam { seasonID = _season.ID, startTicks = _season.StartTicks, order = _order },
            response =>
            {
                if (response.rewardData is { } reward)
                    UIReward.Show(StringDataManager.I.GetString(_season.EventData.mainPopupTitleStrID), reward,
                        new() { Box = BoxOf(reward), After = Wait.For(ProcessUnwrap()), IsClaimed = true });
                else if (response.isFreeItem) StartRoutine(ProcessUnwrap());
                else if (DataManager.I.GetIAPData(_frame.iapID) is { } product) Purchases.PurchaseIAP(product, () => StartRoutine(ProcessUnwrap()));
            }, error =>
            {
                if (error == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(_season.EventData.PartPrice, Popup.IfHere(Purchase));
            });
    }

    /// <summary>Returns a box that fits the reward: the event's own box if the reward has more than coins and energy.</summary>
    RewardBoxType BoxOf(GameRewardData reward) => reward.HasThings ? _season.EventData.rewardBoxType
        : UIReward.DeservesBox(reward) ? RewardBoxType.PonyRace3rd : RewardBoxType.Fix;

    IEnumerator<Wait> ProcessUnwrap()
    {
        using var touches = TopDimmer.I.Hold($"ContentEventFrameDealUnit_{_order}");
        World.Sounds.Play(_season.EventData.movingIconStartSoundID);
        _animation.Play("buy");
        while (_animation.IsPlaying) yield return Wait.NextFrame;
        Popup.OnUnwrapped();
        _sparks.Active = true;
        World.Sounds.Play(_season.EventData.middleRewardCompletedSoundID);
        yield return Wait.For(TopDimmer.I.WaitUnlessTouched(LookSeconds));
        _sparks.Active = false;
    }
}
