namespace Fernwick;

/// <summary>Shows how the remaining moves turn into coins after a win.</summary>
public sealed class UIInGameBonusTime : Component
{
    /// <summary>Seconds between two coins. If the next coin arrives sooner, both share one effect.</summary>
    float _coinEffectTimeThreshold = 0.1f;

    Text _coinValueText = null!;
    Node _coinPos = null!, _bonusTimeLogo = null!, _stopBonusTimeButtonObject = null!;
    TweenAnimation _coinEndFlyTweener = null!;
    Group _boosters = null!;
    double _lastCoinEffectTime;

    BonusTime _show = null!;
    UIInGameMoveCountInfo _moveCountInfo = null!;
    UIBonusTimeMission _mission = null!;

    static InGameManager Level => World.Current.Get<InGameManager>();

    public void Init(UIInGameMoveCountInfo moveCountInfo)
    {
        (_show, _moveCountInfo) = (Level.BonusTime, moveCountInfo);
        var camera = Level.CameraManager.Camera_Board;
        _show.OnShowBonusTimeLogo += ShowBonusTimeLogo;
        _show.OnBonusTimeChangedCoin += OnBonusTimeChangeCoin;
        _show.OnBonusTimeSetMove += moveCountInfo.Show;
        _show.OnBonusTimeSetMove += _mission.Show;
        _show.GetBonusTimeCoinPos = () => camera.ToWorld(_coinPos.WorldPosition);
        _show.GetBonusTimeMovePos = () => camera.ToWorld(_moveCountInfo.ScreenPos);
    }

    protected override void OnDestroy()
    {
        if (_show is null) return;
        _show.OnShowBonusTimeLogo -= ShowBonusTimeLogo;
        _show.OnBonusTimeChangedCoin -= OnBonusTimeChangeCoin;
        _show.OnBonusTimeSetMove -= _moveCountInfo.Show;
        _show.OnBonusTimeSetMove -= _mission.Show;
    }

    public void Enable()
    {
        Node.Active = true;
        _moveCountInfo.Calm();
        _coinValueText.SetNumber(0);
        _coinEndFlyTweener.Rewind();
        _mission.SetInfo(Global.TemporaryInfoManager.oldPlayer);
    }

    public void Disable()
    {
        Node.Active = false;
        _boosters.Alpha = 1;
        ShowBonusTimeLogo(ShowingBonusTimeState.Hide);
    }

    /// <summary>True while the button to skip the show is there, which handles touches itself.</summary>
    public bool HasButton => _stopBonusTimeButtonObject.IsActive;

    void ShowBonusTimeLogo(ShowingBonusTimeState state)
    {
        _bonusTimeLogo.Active = state != ShowingBonusTimeState.Hide;
        _stopBonusTimeButtonObject.Active = state == ShowingBonusTimeState.ShowingWithSkippable;
        // Boosters are of no use any more, and a hint takes their place.
        if (_stopBonusTimeButtonObject.Active) _boosters.Alpha = 0;
    }

    void OnBonusTimeChangeCoin(int coin)
    {
        _coinValueText.SetNumber(coin);
        if (World.Clock.Now - _lastCoinEffectTime <= _coinEffectTimeThreshold) return;
        _lastCoinEffectTime = World.Clock.Now;
        _coinEndFlyTweener.Restart();
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _coinPos);
    }

    void OnBtnStopBonusTime() => _show.Hurry();

    public bool OnUIBtnEscape()
    {
        if (!_stopBonusTimeButtonObject.IsActive) return false;
        _show.Skip();
        return true;
    }
}
