namespace Fernwick;

/// <summary>Base of the steps that block touches, or allow them again.</summary>
public abstract class ABlockTouches<T> : ATreeTask where T : ADimmer<T>
{
    protected void Block() => Tree.Note(typeof(T), ADimmer<T>.I.Hold(nameof(ATreeTask)).Dispose);
    protected void Allow() => Tree.GiveBack(typeof(T));
}

/// <summary>Blocks all touches.</summary>
public sealed class EnableTopDimmer : ABlockTouches<TopDimmer>
{
    protected override void OnStart() => Block();
}

public sealed class DisableTopDimmer : ABlockTouches<TopDimmer>
{
    protected override void OnStart() => Allow();
}

/// <summary>Blocks all touches except those of the lesson's own parts, and of things that the lesson has lifted above the screens.</summary>
public sealed class EnableTutorialDimmer : ABlockTouches<TutorialDimmer>
{
    protected override void OnStart() => Block();
}

public sealed class DisableTutorialDimmer : ABlockTouches<TutorialDimmer>
{
    protected override void OnStart() => Allow();
}

/// <summary>Switches all buttons with a tag on or off. They are switched back at the end of the lesson.</summary>
public abstract class ASwitchButton(bool isOn) : ATreeTask
{
    SharedTaggedTransform _objectTransform = null!;

    protected override void OnStart()
    {
        if (_objectTransform.Require(Tree) is null) return;
        foreach (var button in _objectTransform.GetGameObjects(Tree).Select(static node => node.Get<UIButton>()).OfType<UIButton>())
        {
            if (button.Interactable == isOn) continue;
            button.Interactable = isOn;
            Tree.Note(nameof(ASwitchButton), () => button.Interactable = !isOn);
        }
    }
}

public sealed class EnableButton() : ASwitchButton(true);
public sealed class DisableButton() : ASwitchButton(false);

// ---- waits

/// <summary>Waits for some seconds of game time. Touches are blocked meanwhile.</summary>
public sealed class WaitWithDimmer : ATreeTask
{
    float _waitTime = 1;
    double _end;
    IDisposable? _hold;

    protected override void OnStart() =>
        (Status, _end, _hold) = (TreeStatus.Running, World.Clock.Now + _waitTime, TopDimmer.I.Hold(nameof(WaitWithDimmer)));

    protected override TreeStatus OnUpdate() => World.Clock.Now < _end ? TreeStatus.Running : TreeStatus.Success;
    protected override void OnEnd() => _hold?.Dispose();
}

/// <summary>Waits until touches are allowed again, for example after an animation.</summary>
public sealed class WaitUntilFree : ATreeTask
{
    protected override void OnStart() => Status = TreeStatus.Running;
    protected override TreeStatus OnUpdate() => UIManager.IsDimmerEnabled() ? TreeStatus.Running : TreeStatus.Success;
}

/// <summary>Waits for a click on the button with this tag. The button does its work as always.</summary>
public sealed class WaitButton : ATreeTask
{
    SharedTaggedTransform _buttonTransform = null!;

    /// <summary>If true, a lesson that doesn't find the button is over for good. If false, such a lesson comes again.</summary>
    readonly bool _isSaveOnFailure = false;
    UIButton? _button;

    protected override void OnStart()
    {
        _button = _buttonTransform.Require(Tree)?.Get<UIButton>();
        Status = _button is null ? TreeStatus.Failure : TreeStatus.Running;
        if (_button is not null) _button.Click += OnClick;
        else if (_isSaveOnFailure) TutorialManager.I.SaveCurrTutorial(null);
    }

    void OnClick() => Status = TreeStatus.Success;

    /// <summary>Fails if the player has left the button, as from the island to the fair.</summary>
    protected override TreeStatus OnUpdate() => _button!.Node.IsActive ? Status : TreeStatus.Failure;

    protected override void OnEnd()
    {
        if (_button is not null) _button.Click -= OnClick;
    }
}

/// <summary>Waits until the player holds the button with this tag, or a button below that node. Once the text could be read, a touch elsewhere ends
/// this step, too. A tap on the button doesn't, because the player may only be continuing earlier taps.</summary>
public sealed class WaitHeldButton : ATreeTask
{
    SharedTaggedTransform _buttonTransform = null!;
    UIButton? _button;

    protected override void OnStart()
    {
        _button = _buttonTransform.GetTransform(Tree)?.Find<UIButton>();
        Status = _button is null ? TreeStatus.Failure : TreeStatus.Running;
    }

    protected override TreeStatus OnUpdate()
    {
        var goesOn = World.Input.WentDown && TutorialManager.I.CanBeRead && !_button!.Node.AddRect().WorldBox.Contains(World.Input.PointerPosition);
        return goesOn || _button!.IsHeld ? TreeStatus.Success : TreeStatus.Running;
    }
}

/// <summary>Waits until the finger is lifted, because the end of the lesson would interrupt the player who holds something.</summary>
public sealed class WaitLiftedFinger : ATreeTask
{
    protected override void OnStart() => Status = TreeStatus.Running;
    protected override TreeStatus OnUpdate() => World.Input.IsPointerDown ? TreeStatus.Running : TreeStatus.Success;
}

/// <summary>Waits for any touch, which also does its usual work. While no hand points at something, two kinds of touches only end this step: on a
/// button that spends something, unless the button is highlighted, and beside all buttons once the text could be read.</summary>
public sealed class WaitTouch : ATreeTask
{
    /// <summary>If false, the text is only a remark, so that even a touch before it could be read ends this step. If true, the lesson comes again
    /// after such a touch, but only once.</summary>
    readonly bool _isAnswer = true;
    bool _isAsked, _isTouching, _isTooHasty;
    IDisposable? _hold;

    /// <summary>Popup in which the touch would have spent something without this step; otherwise null.</summary>
    APopup? _protectedPopup;

    protected override void OnStart()
    {
        (Status, _isTouching, _isAsked) = (TreeStatus.Running, false, _isAnswer && World.FindTag(TutorialTags.Finger) is null);
        if (_isAsked) World.FindTag(NodeTags.TextBox)?.Find<UITextBox>()?.ShowPrompt();
    }

    protected override TreeStatus OnUpdate()
    {
        // Look for the button at the press: when the finger is lifted, another one may lie there.
        if (!_isTouching && World.Input.WentDown && !TopDimmer.I.IsEnabled())
        {
            _protectedPopup = _isAsked ? FindSpender() : null;
            if (_protectedPopup is not null || _isAsked && TutorialManager.I.CanBeRead && !IsOnButton)
                _hold = TutorialDimmer.I.Hold(nameof(WaitTouch));
            (_isTouching, _isTooHasty) = (true, _isAnswer && TutorialManager.I.NoteIfTooHasty());
        }
        if (!_isTouching || !World.Input.WentUp) return TreeStatus.Running;
        return _isTooHasty ? TreeStatus.Failure : TreeStatus.Success;
    }

    UIButton? Pressed => World.Pointer.Over?.Node.FindUp<UIButton>();

    /// <summary>True if the touch is on a button of a page or popup. The margin of a popup is a button, too, but doesn't count.</summary>
    bool IsOnButton => Pressed is { } button && Screens.Of(button.Node) is not null;

    /// <summary>Returns the popup in which this touch would spend something, or null.</summary>
    APopup? FindSpender() => Pressed is { IsPositiveResponse: true } button && Screens.Of(button.Node) is APopup { Spends: true } popup
        && !UICustomHighlightShapeScreen.I.IsLit(World.Input.PointerPosition) ? popup : null;

    protected override void OnEnd()
    {
        _hold?.Dispose();
        // The second tap of a double tap must not spend anything either.
        if (_protectedPopup.Exists()) _protectedPopup.CalmDown();
    }
}

/// <summary>Waits until other code calls `Call` with this ID. Calls before the beginning of this step don't count.</summary>
public sealed class WaitCall : ATreeTask
{
    /// <summary>IDs for `Call`. `ChangeMergeMode`: the merge board has opened. `ChangeMainMode`: the fair has opened again.</summary>
    public const string ChangeMergeMode = nameof(ChangeMergeMode), ChangeMainMode = nameof(ChangeMainMode);

    sealed class Waiting : List<WaitCall>;

    SharedText _callID = null!;

    protected override bool EndsWithScreen => false;

    protected override void OnStart()
    {
        Status = TreeStatus.Running;
        World.GetOrMake<Waiting>().Add(this);
    }

    protected override void OnEnd() => World.GetOrMake<Waiting>().Remove(this);

    public static void Call(string callID)
    {
        foreach (var step in World.Current.GetOrMake<Waiting>()) if (step._callID.Get(step.Tree) == callID) step.Status = TreeStatus.Success;
    }
}
