namespace Fernwick;

/// <summary>Offers energy for coins, or in exchange for letters in the inbox. Each purchase costs more than the one before on the same day.</summary>
public abstract class AEnergyOffer : APopup
{
    /// <summary>Least energy with which the text calls the spawners wide awake.</summary>
    const int Plenty = 20;

    Text _titleText = null!, _hintText = null!, _energyCountText = null!, _costText = null!, _nextCostText = null!;
    UIMergeElementIcon _sleeper = null!;
    readonly List<Node> _snores = [];

    /// <summary>Letters that can be exchanged for energy. Each letter is named by its `addedTicks`.</summary>
    List<long> _offeredLetters = [];
    Node _letters = null!;
    Text _letterCountText = null!, _letterEnergyText = null!;
    UIPanel _panel = null!;
    float _lengthOfLetters = 196;

    protected abstract string HintWithoutEnergy { get; }

    public static int Price => FindPrices().Now;
    public static int Count => DataManager.I.GetRewardData(ConstDataManager.I.Data.mergeEnergyShopRewardID)?.energy ?? 0;

    /// <summary>Returns the price now, and the price of the next purchase on the same day.</summary>
    static (int Now, int Next) FindPrices()
    {
        var (player, now) = (Global.Player!, GameTimeManager.UtcNow);
        var price = MergeRules.GetEnergyPurchaseCoinCost(player.PurchaseCountOfEnergy, player.LastPurchasedEnergyTicks, now, out var countOfDay);
        return (price, MergeRules.GetEnergyPurchaseCoinCost(countOfDay + 1, now.Ticks, now, out _));
    }

    /// <summary>Opens `UINotEnoughEnergy` if the player has levels left, otherwise `UIEnergyMore`.
    /// If no island needs energy, opens the choice of islands instead.</summary>
    public static void Show()
    {
        if (!Global.Player!.Record.HasIslandToBuild)
        {
            UIEpisodeIslandView.OpenChoice();
            return;
        }
        var id = Global.Player.IsOverAllLevel() ? PopupID.EnergyMore : PopupID.NotEnoughEnergy;
        if (!PopupManager.I.Contains(id)) PopupManager.I.Push(id);
    }

    /// <summary>ID of a text about the spawners while there is energy left.</summary>
    public static string MoodID =>
        Refillable.Energy.CountNow(Global.Player!) < Plenty ? "merge_board.energy_low" : "merge_board.energy_awake";

    static LevelFare FareInLetters => Global.Player!.Record.FareInLetters;

    protected override void OnUISetInfo()
    {
        ShowLetters();
        _energyCountText.Value = $"×{Count}";
        var (price, next) = FindPrices();
        _costText.SetNumber(price);
        _nextCostText.Value = next == price ? "" : StringDataManager.I.GetString("merge_board.energy_next", next);
        var isAwake = Refillable.Energy.CountNow(Global.Player!) > 0;
        _sleeper.SetFirstSpawner(!isAwake);
        foreach (var snore in _snores) snore.Active = !isAwake;
        _titleText.Key = isAwake ? "merge_board.energy_more_title" : "merge_board.energy_title";
        ShowHint(StringDataManager.I.GetString(!isAwake ? HintWithoutEnergy : IsAnyResting ? "merge_board.energy_resting"
            : Refillable.Energy.MissingNow(Global.Player!) > 0 ? MoodID : "merge_board.energy_full",
            Refillable.Energy.GetMax(Global.Player!.Record)));
    }

    /// <summary>True if a spawner is resting. Spawners rest from time to time, however much energy is left.</summary>
    static bool IsAnyResting => Global.Player!.Record.mergeData.spawnerUserDataList
        .Exists(static spawner => spawner.spawnCooltimeEndTicks > GameTimeManager.UtcNow.Ticks);

    void ShowLetters()
    {
        var inbox = Global.Player!.CanSwapLetters(FareInLetters) ? FareInLetters.Inbox(Global.Player.Record) : null;
        _offeredLetters = [.. (inbox ?? []).Select(static letter => letter.addedTicks)];
        var count = _offeredLetters.Count;
        _letters.Active = count > 0;
        _letterCountText.Value = $"×{count}";
        _letterEnergyText.Value = $"+{count * ConstDataManager.I.Data.surplusEnergy}";
        _panel.Stretch(count > 0 ? _lengthOfLetters : 0);
    }

    void OnBtnLetters() => ProtocolManager.I.Ask<AConsumeSurplusProtocol.ResponseParam>(FareInLetters.InboxProtocol,
        new AConsumeSurplusProtocol.RequestParam { addedTicksList = _offeredLetters, asEnergy = true },
        response => Receive(response.addedCount * ConstDataManager.I.Data.surplusEnergy, _letterEnergyText.Node));

    /// <summary>Flies the energy from `from` to its counter, and closes the popup.</summary>
    void Receive(int energy, Node from)
    {
        World.Sounds.Play("sfx_mergeMode_energy_buy");
        TopBar.I?.UITopBar?.GetItem(CurrencyType.Energy)?.Expect(energy).Fly(from.WorldPosition);
        Pop();
    }

    protected void ShowHint(string hint) => _hintText.Value = hint;

    /// <summary>Asks before a purchase, unless it has the lowest price of the day: a player who taps quickly could buy by mistake.</summary>
    void OnBtnPurchase()
    {
        if (Price <= ConstDataManager.I.Data.mergeEnergyShopPurchaseCoinCosts[0] || Global.Player!.GetCoin() < Price) Purchase();
        else this.WhenSure(_titleText.Key, "merge_board.energy_sure", Purchase, coins: Price);
    }

    void Purchase() =>
        ProtocolManager.I.Ask<Protocol_MergeSystem_PurchaseEnergy.ResponseParam>(ProtocolID.MergeSystem_PurchaseEnergy,
            new Protocol_MergeSystem_PurchaseEnergy.RequestParam(), response =>
        {
            Receive(response.addedEnergy, _energyCountText.Node);
            if (response.others is { } others && RewardItems.GetRewardIconResultList(others).Count > 0)
                UIReward.Show(StringDataManager.I.GetString("common.reward_title"), others);
        }, errorCode =>
        {
            if (errorCode == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(Price, this.IfHere(BuyUnlessGained(Global.Player!.Record)));
        });

    /// <summary>Buys the energy after a visit to the shop, unless the player has already got some energy there.</summary>
    Action BuyUnlessGained(PlayerRecord before) => () =>
    {
        if (Refillable.Energy.CountNow(Global.Player) <= Refillable.Energy.Count(before) + Refillable.Energy.CountDue(before)) Purchase();
    };
}

/// <summary>The offer for players with levels left. The next level brings energy, too, and the text names the building that needs it.</summary>
public sealed class UINotEnoughEnergy : AEnergyOffer
{
    Text _levelText = null!, _gainText = null!;
    TweenAnimation _offer = null!;

    public override PopupID PopupID => PopupID.NotEnoughEnergy;
    protected override string HintWithoutEnergy => "merge_board.energy_hint";

    protected override void OnUISetInfo()
    {
        base.OnUISetInfo();
        _levelText.Value = StringDataManager.I.GetString("common.title_level", Global.Player!.Level);
        _gainText.Value = $"+{EnergyOfNextLevel}";
        if (Refillable.Energy.CountNow(Global.Player) == 0 && IslandProgress.DescribeNearest(Global.Player) is { } building) ShowHint(building);
        _offer.Restart();
    }

    /// <summary>Energy for winning the next level. Hard levels bring more.</summary>
    static int EnergyOfNextLevel =>
        ConstDataManager.I.Data.successRewardEnergyBase * LevelFiles.GetDifficultyBonusRate(Global.Player!.LevelGroupID, Global.Player.Level);

    /// <summary>Opens the next level. There may be none any more, if the last one was won meanwhile on another computer.</summary>
    void OnBtnPlay()
    {
        if (Global.Player!.IsOverAllLevel()) PopupManager.I.Replace(PopupID.ComingSoonInMerge);
        else PrePlay.ShowPrePlay(replacePopup: true);
    }
}

/// <summary>The offer for players without levels left.</summary>
public sealed class UIEnergyMore : AEnergyOffer
{
    public override PopupID PopupID => PopupID.EnergyMore;
    protected override string HintWithoutEnergy => "merge_board.energy_more_hint";
}
