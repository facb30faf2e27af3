namespace Fernwick;

/// <summary>The ladder with its steps: those that were taken, the one on offer, and what waits above.</summary>
public sealed class UIStepUpPackage : AOfferPopup
{
    /// <summary>Pictures of the gifts, one for each step.</summary>
    static readonly string[] _giftNames = ["gift_wood", "gift_silver", "gift_gold"];

    readonly List<Image> _gifts = [];
    readonly List<Node> _taken = [], _locked = [], _lights = [];

    /// <summary>Colours of the ladder: each time window has another one.</summary>
    readonly List<Color> _styles = [];
    Image _stairs = null!;
    Text _stepText = null!, _hintText = null!;
    UIRewardRow _main = null!, _others = null!;
    UICountdown _countdown = null!;

    public override PopupID PopupID => PopupID.StepUpPackage;

    protected override void OnUIInit() => _countdown.Ended += () => Pop();

    protected override void OnUISetInfo()
    {
        Offers.UpdateStepUpInfo_StepUpPackage();
        var player = Global.Player!;
        if (Offers.GetCurrStepUpPackage(player, GameTimeManager.UtcNow, out var end) is not { } item)
        {
            Pop();
            return;
        }
        SetOffer(item);
        _stairs.Color = _styles[Math.Max(player.GetStepUpInfo(ContentsOpenType.StepUpPackage)?.currStyleID - 1 ?? 0, 0) % _styles.Count];
        var steps = ConstDataManager.I.Data.stepUpPackageShopItemDataIDs;
        var step = Array.IndexOf(steps, item.ID);
        for (var i = 0; i < _gifts.Count; i++)
        {
            _gifts[i].Picture = Picture.Get($"rewards/{_giftNames[i]}_{(i < step ? "open" : "closed")}");
            (_taken[i].Active, _lights[i].Active, _locked[i].Active) = (i < step, i == step, i > step);
        }
        _stepText.Value = StringDataManager.I.GetString("offer.step", step + 1, steps.Length);
        _hintText.Key = step + 1 < steps.Length ? "offer.next_step" : "offer.last_step";
        var contents = PackageContents.Of(item);
        _main.SetInfo(contents.Main);
        _others.SetInfo(contents.InOrder(ConstDataManager.I.Data.stepUpPackageRewardIconPosOrder));
        _countdown.SetEnd(GameTimeManager.ToUtc(end.Ticks));
        Offers.NoteStepUpSeen();
    }
}
