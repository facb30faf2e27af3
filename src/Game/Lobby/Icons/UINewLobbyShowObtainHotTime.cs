namespace Fernwick;

/// <summary>A balloon that brings double time. After a touch it flies to the banner that counts the time down.</summary>
public sealed class UINewLobbyShowObtainHotTime : APopup
{
    public sealed record Param(GameRewardData Reward, Node Target, Action OnArrived);

    const float FlightSeconds = 0.55f, ScaleAtEnd = 0.3f;

    /// <summary>Makes the balloon sink a little before it rises to the banner.</summary>
    readonly Vector2[] _lift = [new(0.1f, -0.15f)];

    /// <summary>Seconds to see the banner light up.</summary>
    float _delayAfterBalloonArrived = 0.5f;

    Node _balloon = null!, _words = null!, _shade = null!;
    UIRewardIcon _rewardIcon = null!;
    Text _descText = null!;
    ClipPlayer _animation = null!;
    bool _isFlying;

    public override PopupID PopupID => PopupID.NewLobbyShowObtainHotTime;

    protected override void OnUISetInfo()
    {
        TopDimmer.I.StashCurrentIDList();
        _isFlying = false;
        _rewardIcon.SetInfo(RewardItems.ItemsIn(((Param)GetParam()!).Reward)[0]);
        _descText.Value = UINewLobbyHotTime.Describe();
    }

    protected override void OnUIPush()
    {
        World.Sounds.Play("sfx_reward_appear");
        _animation.Play("show");
    }

    protected override void OnUIPop() => TopDimmer.I.RestoreStashedIDList();

    /// <summary>False until the balloon has arrived, and while it flies to the banner.</summary>
    protected override bool CanClosePopup() => !_animation.IsPlaying && !_isFlying;

    public override void OnBtnClose()
    {
        if (!CanClosePopup()) return;
        _isFlying = true;
        StartRoutine(ProcessPop((Param)GetParam()!));
    }

    IEnumerator<Wait> ProcessPop(Param param)
    {
        using var dimmer = TopDimmer.I.Hold("UINewLobbyShowObtainHotTime.ProcessPop");
        _words.Active = false;
        _shade.Require<Group>().FadeTo(0, FlightSeconds);
        _balloon.ScaleTo(ScaleAtEnd, FlightSeconds).Ease(Ease.InQuad);
        yield return _balloon.MoveByPath(_lift, param.Target.WorldPosition, FlightSeconds).Ease(Ease.InQuad);
        World.Sounds.Play("sfx_reward_hotTime_get");
        _balloon.Active = false;
        param.OnArrived();
        yield return Wait.Seconds(_delayAfterBalloonArrived);
        Pop();
    }
}
