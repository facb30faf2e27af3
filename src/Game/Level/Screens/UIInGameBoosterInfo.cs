namespace Fernwick;

/// <summary>The boosters under the board. When the player seems to need help, the most useful booster draws attention.</summary>
public sealed partial class UIInGameBoosterInfo : Component
{
    readonly List<Node> _buttonParents = [];
    readonly List<UIInGameBoosterButton> _boosterButtonList = [];
    InGameManager _level = null!;

    public void Init()
    {
        _level = World.Get<InGameManager>();
        var rows = DataManager.I.GetDatas<BoosterData>();
        for (var i = 0; i < rows.Length; i++)
        {
            var button = Template.Get("UI/Screens/Page/InGame/BoosterButton").Instantiate(World, _buttonParents[i]).Require<UIInGameBoosterButton>();
            button.Init(rows[i], UpdateInfo);
            _boosterButtonList.Add(button);
        }
        StartRoutine(ProcessCheckBoosterNoti());
        _level.GoalManager.OnMoveCountUpdated += OnMove;
    }

    protected override void OnDestroy()
    {
        if (_level is not null) _level.GoalManager.OnMoveCountUpdated -= OnMove;
    }

    protected override void OnEnable()
    {
        IAPManager.I?.HandedOver += OnHandedOver;
        DisableBoosterNoti();
        _autoPresses = 0;
        if (_boosterButtonList.Count > 0) StartRoutine(ProcessCheckBoosterNoti());
    }

    protected override void OnDisable() => IAPManager.I?.HandedOver -= OnHandedOver;

    /// <summary>Called when the player has bought something. Bought boosters can be used in this level at once.</summary>
    void OnHandedOver(ShopItemData item)
    {
        if (DataManager.I.GetRewardData(item.rewardID) is not { } reward) return;
        _level.Logic.Boosters.AddPurchasedBooster(reward);
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        foreach (var button in _boosterButtonList) button.UpdateInfo();
    }

    public void CancelReadyBooster()
    {
        for (var i = 0; i < _boosterButtonList.Count; i++)
        {
            var button = _boosterButtonList[i];
            if (button.Node.Parent != _buttonParents[i]) button.Node.SetParent(_buttonParents[i]);
            button.Node.Place(default);
            button.ScaleDown();
        }
    }

    /// <summary>Called by the button on the description of the chosen booster.</summary>
    void CancelReadyBoosterFromBackgroundButton() => _level.Logic.Boosters.CancelReadyBooster();

    // ---- automatic play

    const int MostAutoPresses = 2;
    int _autoPresses, _autoButtonIndex;

    /// <summary>Presses a random booster, the same one throughout a level.</summary>
    public bool PressRandomBooster()
    {
        if (_autoPresses >= MostAutoPresses || _boosterButtonList.Count == 0) return false;
        if (_autoPresses++ == 0) _autoButtonIndex = World.Random.Range(0, _boosterButtonList.Count);
        _boosterButtonList[_autoButtonIndex].Press();
        return true;
    }

    /// <summary>Uses the chosen booster on the first cell where it hits anything.</summary>
    public void UseReadyBooster()
    {
        foreach (var cell in _level.Board.Cells) if (_level.InputController.Touch_ReadyBoosterMode(cell.Coord)) return;
    }
}
