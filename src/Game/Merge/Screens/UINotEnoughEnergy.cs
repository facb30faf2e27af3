namespace Fernwick;

/// Offers energy for coins. Each time costs more, until the next day. What lies in the inbox costs nothing.
public abstract class AEnergyOffer : APopup
{
    /// With less, nobody would call the stalls wide awake.
    const int Plenty = 20;

    Text _titleText = null!, _hintText = null!, _energyCountText = null!, _costText = null!, _nextCostText = null!;
    UIMergeElementIcon _sleeper = null!;
    readonly List<Node> _snores = [];

    /// What can be swapped, and what the panel is longer by for it.
    List<long> _offeredLetters = [];
    Node _letters = null!;
    Text _letterCountText = null!, _letterEnergyText = null!;
    UIPanel _panel = null!;
    float _lengthOfLetters = 196;

    protected abstract string HintWithoutEnergy { get; }

    public static int Price => FindPrices().Now;
    public static int Count => DataManager.I.GetRewardData(ConstDataManager.I.Data.mergeEnergyShopRewardID)?.energy ?? 0;

    /// The other one is that of the next time on the same day.
    static (int Now, int Next) FindPrices()
    {
        var (player, now) = (Global.Player!, GameTimeManager.UtcNow);
        var price = MergeRules.GetEnergyPurchaseCoinCost(player.PurchaseCountOfEnergy, player.LastPurchasedEnergyTicks, now, out var countOfDay);
        return (price, MergeRules.GetEnergyPurchaseCoinCost(countOfDay + 1, now.Ticks, now, out _));
    }

    /// Levels bring energy, as long as there are any left. Nobody pays for what no island needs.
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

    /// How the stalls are that still have some.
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

    /// A stall takes a break now and then, whatever energy there is.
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

    /// It flies to its counter from there.
    void Receive(int energy, Node from)
    {
        World.Sounds.Play("sfx_mergeMode_energy_buy");
        TopBar.I?.UITopBar?.GetItem(CurrencyType.Energy)?.Expect(energy).Fly(from.WorldPosition);
        Pop();
    }

    protected void ShowHint(string hint) => _hintText.Value = hint;

    /// The first time of a day it takes no more than a hand that was merging on may spend by mistake.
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

    /// A basket may have brought energy with its coins.
    Action BuyUnlessGained(PlayerRecord before) => () =>
    {
        if (Refillable.Energy.CountNow(Global.Player) <= Refillable.Energy.Count(before) + Refillable.Energy.BackSince(before)) Purchase();
    };
}

/// The next level brings some, and so do coins. What it is good for is the building that is nearest.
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

    /// Hard ones bring more.
    static int EnergyOfNextLevel
    {
        get
        {
            var (data, player) = (DataManager.I, Global.Player!);
            var level = data.GetTryDifficultySequenceData(player.GetFileLevelGroupID(), player.GetFileLevel());
            return ConstDataManager.I.Data.successRewardEnergyBase
                * data.GetLevelDifficultyBonusRate(LevelCategory.MAIN, level?.displayDifficultyType ?? default);
        }
    }

    /// The last level may have been won meanwhile, on another computer.
    void OnBtnPlay()
    {
        if (Global.Player!.IsOverAllLevel()) PopupManager.I.Replace(PopupID.ComingSoonInMerge);
        else PrePlay.ShowPrePlay(replacePopup: true);
    }
}

/// Where no level is left that could bring any.
public sealed class UIEnergyMore : AEnergyOffer
{
    public override PopupID PopupID => PopupID.EnergyMore;
    protected override string HintWithoutEnergy => "merge_board.energy_more_hint";
}
