namespace Fernwick;

/// Shows what the player has just got. When it closes, each part flies to where it is counted.
public sealed class UIReward : APopup
{
    /// There is room for two rows of three. More are smaller.
    const int MostRows = 2, MostInRow = 3;
    const float SurpriseSeconds = 0.3f, OpenSeconds = 0.6f, UnitStep = 0.08f, UnitSeconds = 0.35f, RowHeight = 370, ColumnWidth = 330, Arc = 110;

    /// The counters leave out what the deliveries hold.
    sealed record Param(string BoxTitle, GameRewardData Reward, RewardBoxType BoxType, Action<Node>? DressBox,
        Dictionary<CurrencyType, Delivery> Deliveries)
    {
        public readonly List<Wait> Flights = [];
    }

    Text _boxTitleText = null!;
    Node _boxParent = null!, _itemParent = null!;
    Template _item = null!;
    readonly List<UIRewardIcon> _icons = [];
    double _seenAt;

    public override PopupID PopupID => PopupID.Reward;

    Param Shown => (Param)GetParam()!;

    /// Called in the answer of the protocol that has given it, even if something else is shown
    /// first. Waits until the player has taken it and all has arrived. A box may show more than itself.
    public static Wait Show(string boxTitle, GameRewardData reward, RewardBoxType boxType = RewardBoxType.Fix, Wait? after = null,
        Action<Node>? dressBox = null)
    {
        reward = Global.Player?.ToGet(reward) ?? reward;
        var param = new Param(boxTitle, reward, boxType, dressBox, []);
        Expect(CurrencyType.Coin, reward.gold);
        Expect(CurrencyType.Life, reward.heart);
        Expect(CurrencyType.Ticket, reward.ticket);
        Expect(CurrencyType.Energy, reward.energy);
        return PopupManager.I.StartRoutine(Process());

        void Expect(CurrencyType currency, int amount)
        {
            if (amount > 0 && TopBar.I?.UITopBar?.GetItem(currency) is { } counter) param.Deliveries[currency] = counter.Expect(amount);
        }

        IEnumerator<Wait> Process()
        {
            if (after is { } first) yield return first;
            PopupManager.I.Push(PopupID.Reward, param, TopDimmer.I.Contains(ALobbyStep.DIMMER_ID) ? ALobbyStep.DIMMER_ID : null);
            while (PageManager.I.GetCurrPageData()?.Popups.Any(data => ReferenceEquals(data.Param, param)) is true) yield return Wait.NextFrame;
            foreach (var flight in param.Flights) yield return flight;
        }
    }

    protected override void OnUISetInfo()
    {
        _boxTitleText.Value = Shown.BoxTitle;
        foreach (var icon in _icons) icon.Node.Destroy();
        _icons.Clear();
        foreach (var item in RewardItems.GetRewardIconResultList(Shown.Reward))
        {
            var icon = _item.Instantiate(World, _itemParent).Require<UIRewardIcon>();
            icon.SetInfo(item);
            _icons.Add(icon);
        }
        if (_boxParent.Children.Length > 0) return;
        var box = BoxOf(Shown.BoxType).Instantiate(World, _boxParent);
        Shown.DressBox?.Invoke(box);
    }

    /// A content that wants a box of its own has a template there.
    static Template BoxOf(RewardBoxType type) =>
        Resources.Current.Load<Template>($"UI/Screens/Popup/Reward/Box/{type}") ?? Template.Get($"UI/Screens/Popup/Reward/Box/{RewardBoxType.Fix}");

    protected override void OnUIPush()
    {
        World.Sounds.Play("sfx_reward_appear");
        _seenAt = World.Clock.Now + SurpriseSeconds;
        for (var i = 0; i < _icons.Count; i++) Appear(_icons[i].Node, PlaceOf(i), OpenSeconds + i * UnitStep);
    }

    /// A touch that was meant for what lay here before takes nothing.
    protected override bool CanClosePopup() => World.Clock.Now >= _seenAt;

    /// Out of the box and up into a bow.
    void Appear(Node unit, Vector2 place, float delay)
    {
        unit.WorldPosition = _boxParent.WorldPosition;
        unit.Scale = Vector2.Zero;
        unit.MoveAnchoredTo(place, UnitSeconds).Ease(Ease.OutBack).Delay(delay);
        unit.ScaleTo(Smallness, UnitSeconds).Ease(Ease.OutBack).Delay(delay);
    }

    int InRow => _icons.Count <= MostRows * MostInRow ? MostInRow : MostInRow + 1;
    int Rows => (_icons.Count + InRow - 1) / InRow;
    float Smallness => Math.Min((float)MostInRow / InRow, (float)MostRows / Math.Max(MostRows, Rows));

    Vector2 PlaceOf(int index)
    {
        var (row, inRow) = (index / InRow, Math.Min(InRow, _icons.Count - index / InRow * InRow));
        var aside = index % InRow - (inRow - 1) / 2f;
        return new Vector2(aside * ColumnWidth, ((Rows - 1) / 2f - row) * RowHeight + Arc * (0.5f - Math.Abs(aside))) * Smallness;
    }

    /// The box tells when it opens.
    void OnSound(string name) => World.Sounds.Play(name);

    protected override void OnUIPop()
    {
        World.Sounds.Play("sfx_reward_get");
        foreach (var icon in _icons)
        {
            if (Shown.Deliveries.Remove(icon.Item.Currency, out var delivery)) Shown.Flights.Add(delivery.Fly(icon.Node.WorldPosition));
            else if (TopBar.I.RewardTarget is { IsActive: true } target) UIFlyingIcon.Fly(icon.Item.Icon, icon.Node.WorldPosition, target);
        }
        foreach (var delivery in Shown.Deliveries.Values) delivery.Dispose();
    }
}
