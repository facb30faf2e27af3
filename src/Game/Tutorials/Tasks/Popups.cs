namespace Fernwick;

/// Gives a booster as a present, and waits until the player has taken it.
public sealed class ShowPopup_BoosterReward : ATreeTask
{
    int _rewardID = 0;

    protected override bool EndsWithScreen => false;

    protected override void OnStart()
    {
        Status = TreeStatus.Running;
        PopupManager.I.Push(PopupID.BoosterReward, new UIBoosterReward.Param(_rewardID));
    }

    protected override TreeStatus OnUpdate() => PopupManager.I.Contains(PopupID.BoosterReward) ? TreeStatus.Running : TreeStatus.Success;
}

/// A click on the button with this tag, which does its work as always.
public sealed class WaitButton : ATreeTask
{
    SharedTaggedTransform _buttonTransform = null!;
    UIButton? _button;

    protected override void OnStart()
    {
        _button = _buttonTransform.GetTransform(Tree)?.Get<UIButton>();
        Status = _button is null ? TreeStatus.Failure : TreeStatus.Running;
        if (_button is not null) _button.Click += OnClick;
    }

    void OnClick() => Status = TreeStatus.Success;

    protected override void OnEnd()
    {
        if (_button is not null) _button.Click -= OnClick;
    }
}

/// Any touch, once the finger has left the screen. It also does whatever it does there.
public sealed class WaitTouch : ATreeTask
{
    bool _isTouching;

    protected override void OnStart() => (Status, _isTouching) = (TreeStatus.Running, false);

    protected override TreeStatus OnUpdate()
    {
        _isTouching |= World.Input.WentDown && !TopDimmer.I.IsEnabled();
        return _isTouching && World.Input.WentUp ? TreeStatus.Success : TreeStatus.Running;
    }
}
