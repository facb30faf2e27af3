namespace Fernwick;

/// <summary>Shows what the player has just got. When it closes, each part flies to its counter.</summary>
public sealed class UIReward : APopup
{
    /// <summary>Largest numbers of rows, and of things in a row, at full size. If there are more things, all are smaller.</summary>
    internal const int MostRows = 2, MostInRow = 3;

    /// <summary>Value in coins from which coins and energy get a box.</summary>
    const int LeastCoins = 60;

    const float SurpriseSeconds = 0.3f, OpenSeconds = 0.6f, UnitStep = 0.08f, UnitSeconds = 0.35f;
    const float RowHeight = 370, ColumnWidth = 330, WordsGap = 16;

    /// <summary>For rewards that fly from the place where they were claimed:
    /// they first grow there from the scale `SeenScale`, for `LeaveSeconds`.</summary>
    const float LeaveSeconds = 0.25f, SeenScale = 0.8f;

    /// <summary>`Deliveries`: the parts that the counters still leave out.</summary>
    sealed record Param(string BoxTitle, GameRewardData Reward, RewardLook Look, Dictionary<RewardIconType, Delivery> Deliveries)
    {
        public readonly List<Wait> Flights = [];
    }

    static readonly Vector2 _plateMargin = new(72, 26);

    Text _boxTitleText = null!, _wordsText = null!;

    /// <summary>The parts of the popup that present a reward, except for the plate with the text.</summary>
    readonly List<Node> _stage = [];

    /// <summary>Lies under the text, so that nothing behind it disturbs.</summary>
    Node _plate = null!;
    Node _boxParent = null!, _itemParent = null!, _claim = null!, _tap = null!;
    Template _item = null!;
    readonly List<UIRewardIcon> _icons = [];
    readonly List<Tween> _appearing = [];

    /// <summary>`_seenAt`: time from which a touch counts. `_openAt`: time at which everything has come out of the box.</summary>
    double _seenAt, _openAt;

    /// <summary>Seconds for which a reward is shown that closes by itself.</summary>
    float _lookSeconds;

    /// <summary>True after a touch before `_seenAt`: it takes effect then.</summary>
    bool _isHurried;

    /// <summary>True once the box has opened with its sound.</summary>
    bool _isOpen;

    public override PopupID PopupID => PopupID.Reward;

    Param Shown => (Param)GetParam()!;
    RewardLook Look => Shown.Look;

    public override bool PushTween => Look.Places is null;
    public override bool ShowMarginBackground => Look.Places is null;

    /// <summary>Call this in the answer of the protocol that has given the reward, even if something else is shown first. The result waits until the
    /// player has taken the reward and everything has arrived.</summary>
    public static Wait Show(string titleText, GameRewardData reward, RewardLook? look = null)
    {
        look ??= new();
        reward = Global.Player?.AsPaid(reward) ?? reward;
        if (SharedBox.Current is { } shared && look.MultiCount == 1)
        {
            shared.Add(titleText, look.Words, reward, look.Box);
            return look.After ?? Wait.NextFrame;
        }
        if (look.SmallPlaces is { Count: > 0 } && !DeservesBox(reward)) look = look with { Places = look.SmallPlaces, After = null };
        return ShowPaid(titleText, reward, look);
    }

    /// <summary>True if the reward holds more than a few coins and some energy.</summary>
    public static bool DeservesBox(GameRewardData reward) =>
        reward.HasThings || reward.gold + DataManager.I.GetWorthOfEnergy(reward.energy) >= LeastCoins;

    /// <summary>Shows fireworks over the box at the end of a long way, such as the last island.</summary>
    public static void Celebrate(Node box)
    {
        Template.Get("UI/Common/Finale").Instantiate(box.World, box);
        box.World.Sounds.Play("sfx_grandCarnival_complete");
    }

    /// <summary>Returns the positions of a reward's parts on this node.</summary>
    public static Dictionary<RewardIconType, Vector2> PlacesIn(Node shown) =>
        shown.FindAll<UIRewardIcon>(false).DistinctBy(static icon => icon.Item.Type)
            .ToDictionary(static icon => icon.Item.Type, static icon => icon.Node.WorldPosition);

    /// <summary>Shows a reward as the player has received it: lives that there was no room for, for example, are letters in it.</summary>
    internal static Wait ShowPaid(string titleText, GameRewardData reward, RewardLook look)
    {
        // At the fair, double time comes with a balloon of its own, after all else.
        GameRewardData? hotTime = null;
        if (TopBar.I?.HotTimeBanner is { IsSeen: true }) reward = reward.Split(TimeBasedItemType.HotTime, out hotTime);
        var celebration = hotTime is null ? null : TopBar.I!.HotTimeBanner!.Celebrate(hotTime);
        if (look.Places is { Count: 0 }) look = look with { Places = null };
        if (look is { Words: "", Places: null }) look = look with { Words = TellOfTime(reward) };
        var param = new Param(titleText, reward, look, ExpectAll(reward, look.MultiCount));
        return PopupManager.I.StartRoutine(Process());

        IEnumerator<Wait> Process()
        {
            if (look.After is { } first) yield return first;
            if (celebration is null || RewardItems.ItemsIn(reward).Count > 0) yield return Wait.For(ShowBox());
            if (celebration is null) yield break;
            yield return Wait.For(celebration);
        }

        IEnumerator<Wait> ShowBox()
        {
            PopupManager.I.Push(PopupID.Reward, param, TopDimmer.I.Contains(ALobbyStep.DimmerID) ? ALobbyStep.DimmerID : null);
            while (PageManager.I.GetCurrPageData()?.Popups.Any(data => ReferenceEquals(data.Param, param)) is true) yield return Wait.NextFrame;
            foreach (var flight in param.Flights) yield return flight;
        }
    }

    /// <summary>Returns a text when the player first gets a power-up for a limited time:
    /// each level takes at most a minute of that time. Otherwise returns an empty text.</summary>
    static string TellOfTime(GameRewardData reward)
    {
        var item = RewardItems.ItemsIn(reward).Find(static item => item.Type is not RewardIconType.TimeBasedItem_Life
            and >= RewardIconType.TimeBasedItem_PrePlayBoosterLine and <= RewardIconType.TimeBasedItem_BoosterFortune);
        if (item.Seconds == 0 || Global.Notes is not { hasReadOfTime: false }) return "";
        Global.ChangeNotes(static notes => notes.hasReadOfTime = true);
        return StringDataManager.I.GetString("reward.minute_a_level", item.Seconds / 60, item.Description.Split('\n')[0]);
    }

    internal static Dictionary<RewardIconType, Delivery> ExpectAll(GameRewardData reward, int multiCount = 1)
    {
        var deliveries = new Dictionary<RewardIconType, Delivery>();
        foreach (var item in RewardItems.ItemsIn(reward))
            if (CounterOf(item) is { } counter) deliveries[item.Type] = Expect(counter, item.Times(multiCount));
        return deliveries;
    }

    static AUILobbyItem? CounterOf(RewardItem item) => item.Type switch
    {
        RewardIconType.Coin => UICoins.Counter,
        _ when item.IsForInbox => null,
        RewardIconType.TimeBasedItem_Life or RewardIconType.TimeBasedItem_AddMaxLife3 => TopBar.I?.UITopBar?.GetItem(CurrencyType.Life),
        RewardIconType.TimeBasedItem_Ticket => TopBar.I?.UITopBar?.GetItem(CurrencyType.Ticket),
        _ => TopBar.I?.UITopBar?.GetItem(item.Currency),
    };

    static Delivery Expect(AUILobbyItem counter, RewardItem item) =>
        item.Seconds == 0 ? counter.Expect(item.Count) : counter.ExpectTime(item.Type == RewardIconType.TimeBasedItem_AddMaxLife3 ? 0 : item.Seconds);

    protected override void OnUISetInfo()
    {
        (_boxTitleText.Value, _wordsText.Value) = (Shown.BoxTitle, Look.Words);
        _plate.Active = Look.Words != "";
        if (_plate.Active) _plate.Rect!.Size = _wordsText.Measure(_wordsText.Node.Rect!.Size.X) + _plateMargin;
        (_claim.Active, _tap.Active) = (false, false);
        foreach (var part in _stage) part.Active = Look.Places is null;
        foreach (var icon in _icons) icon.Node.Destroy();
        _icons.Clear();
        // Things with a text below them come last: there the text has room.
        foreach (var item in RewardItems.ItemsIn(Shown.Reward).OrderBy(static item => item.Place != ""))
        {
            var icon = _item.Instantiate(World, _itemParent).Require<UIRewardIcon>();
            icon.SetInfo(item.Place == "" && Look.Givers.TryGetValue(item.Type, out var giver) ? item with { Place = giver } : item, Look.MultiCount);
            _icons.Add(icon);
        }
        if (_boxParent.Children.Length > 0 || Look.Places is not null) return;
        var box = BoxOf(Look.Box).Instantiate(World, _boxParent);
        Look.DressBox?.Invoke(box);
    }

    /// <summary>Returns the template of this type, or the usual box if there is none.</summary>
    static Template BoxOf(RewardBoxType type) =>
        Resources.Current.Load<Template>($"UI/Screens/Popup/Reward/Box/{type}") ?? Template.Get($"UI/Screens/Popup/Reward/Box/{RewardBoxType.Fix}");

    protected override void OnUIPush()
    {
        if (Look.Places is { } places)
        {
            Leave(places);
            return;
        }
        World.Sounds.Play("sfx_reward_appear");
        _seenAt = World.Clock.Now + SurpriseSeconds;
        _openAt = World.Clock.Now + OpenSeconds + (_icons.Count - 1) * UnitStep + UnitSeconds;
        _lookSeconds = Math.Max(Reading.SecondsFor(things: Node.FindAll<UIRewardIcon>(false).Count),
            Look.Words == "" ? 0 : Reading.SecondsFor(Look.Words));
        _isHurried = _isOpen = false;
        _appearing.Clear();
        for (var i = 0; i < _icons.Count; i++) Appear(_icons[i].Node, PlaceOf(i), OpenSeconds + i * UnitStep);
        if (Look.MultiCount > 1) StartRoutine(Multiply());
    }

    /// <summary>Shows the parts where the player has claimed them, and lets each swell once.
    /// Hides their texts, which the player has read there already.</summary>
    void Leave(Dictionary<RewardIconType, Vector2> places)
    {
        var group = GetCanvasGroup();
        (group.Alpha, group.Node.Scale) = (1, Vector2.One);
        _seenAt = _openAt = World.Clock.Now + LeaveSeconds;
        (_lookSeconds, _isHurried, _isOpen) = (0, false, true);
        foreach (var icon in _icons)
        {
            foreach (var text in icon.Node.FindAll<Text>()) text.Node.Active = false;
            icon.Node.WorldPosition = places.GetValueOrDefault(icon.Item.Type, places.Values.First());
            icon.Node.Scale = new(SeenScale);
            icon.Node.ScaleTo(1, LeaveSeconds).Ease(Ease.OutQuad);
        }
    }

    IEnumerator<Wait> Multiply()
    {
        while (World.Clock.Now < _openAt) yield return Wait.NextFrame;
        foreach (var icon in _icons) StartRoutine(icon.ShowMultiCount());
    }

    protected override void OnUpdate()
    {
        if (PageManager.I.GetCurrPageData()?.GetCurrPopupData() != PopupData) return;
        // The buttons appear once everything is out of the box.
        var isSeen = World.Clock.Now >= _openAt;
        (_claim.Active, _tap.Active) = (isSeen && !Look.IsClaimed, isSeen && Look is { IsClaimed: true, GoesByItself: false });
        if (Look.GoesByItself && World.Clock.Now >= _openAt + _lookSeconds) Pop();
        else if (_isHurried && World.Clock.Now >= _seenAt) OnBtnClose();
    }

    /// <summary>False for an early touch, which was meant for what lay here before, and until the box is open:
    /// the first touch only opens the box.</summary>
    protected override bool CanClosePopup() => World.Clock.Now >= Math.Max(_seenAt, _openAt);

    public override void OnBtnClose()
    {
        _isHurried = World.Clock.Now < _seenAt;
        if (CanClosePopup()) Pop();
        else if (!_isHurried) Open();
    }

    protected override bool OnUIBtnEscape()
    {
        OnBtnClose();
        return true;
    }

    void Open()
    {
        foreach (var tween in _appearing) tween.Complete();
        _boxParent.Find<ClipPlayer>()?.JumpToEnd();
        if (!_isOpen) OnSound("sfx_reward_open");
        _openAt = World.Clock.Now;
        _seenAt = World.Clock.Now + SurpriseSeconds;
    }

    /// <summary>Moves a thing out of the box to its place.</summary>
    void Appear(Node unit, Vector2 place, float delay)
    {
        unit.WorldPosition = _boxParent.WorldPosition;
        unit.Scale = Vector2.Zero;
        _appearing.Add(unit.MoveAnchoredTo(place, UnitSeconds).Ease(Ease.OutBack).Delay(delay));
        _appearing.Add(unit.ScaleTo(ItemScale, UnitSeconds).Ease(Ease.OutBack).Delay(delay));
    }

    int InRow => _icons.Count <= MostRows * MostInRow ? MostInRow : MostInRow + 1;
    int Rows => (_icons.Count + InRow - 1) / InRow;
    float ItemScale => Math.Min((float)MostInRow / InRow, (float)MostRows / Math.Max(MostRows, Rows));

    /// <summary>Height that several rows leave free for the text above them. A single row lies low enough anyway.</summary>
    float RoomForWords => _plate.Active && Rows > 1 ? _plate.Rect!.Size.Y + WordsGap : 0;

    Vector2 PlaceOf(int index)
    {
        var (row, inRow) = (index / InRow, Math.Min(InRow, _icons.Count - index / InRow * InRow));
        var aside = index % InRow - (inRow - 1) / 2f;
        return new Vector2(aside * ColumnWidth, ((Rows - 1) / 2f - row) * RowHeight) * ItemScale - new Vector2(0, RoomForWords);
    }

    /// <summary>Called by the clip of the box when it opens.</summary>
    void OnSound(string name)
    {
        _isOpen = true;
        World.Sounds.Play(name);
    }

    protected override void OnUIPop()
    {
        World.Sounds.Play("sfx_reward_get");
        foreach (var icon in _icons)
        {
            var (item, place) = (icon.Item, icon.Node.WorldPosition);
            if (Shown.Deliveries.Remove(item.Type, out var delivery)) Shown.Flights.Add(delivery.Fly(place, item.Seconds > 0 ? item.Icon : null));
            else if (TargetOf(item) is { IsActive: true } target) UIFlyingIcon.Fly(item.Icon, place, target);
        }
        foreach (var delivery in Shown.Deliveries.Values) delivery.Dispose();
    }

    /// <summary>Returns where a thing without a counter flies: the inbox, its icon at the fair, or the usual target.
    /// Null while the page is covered.</summary>
    Node? TargetOf(RewardItem item) => PopupManager.I.GetCurrPopupData() is not null || PageManager.I.IsCurtainDrawn ? null
        : item.IsForInbox && TopBar.I.LetterTarget is { } inbox ? inbox
        : World.Root.FindAll<AUILobbyIcon>(false).Find(icon => icon.Keeps(item.Type))?.Node ?? TopBar.I.RewardTarget;
}

public sealed partial class PlayerNotes
{
    /// <summary>True once the player has read that each level takes at most a minute of the time for which a power-up is free.</summary>
    public bool hasReadOfTime;
}
