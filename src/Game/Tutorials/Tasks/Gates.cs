namespace Fernwick;

/// What the player can touch while a lesson runs.
public abstract class AHoldHands<T> : ATreeTask where T : ADimmer<T>
{
    protected void Hold() => Tree.Note(typeof(T), ADimmer<T>.I.Hold(nameof(ATreeTask)).Dispose);
    protected void Release() => Tree.GiveBack(typeof(T));
}

/// Nothing at all.
public sealed class EnableTopDimmer : AHoldHands<TopDimmer>
{
    protected override void OnStart() => Hold();
}

public sealed class DisableTopDimmer : AHoldHands<TopDimmer>
{
    protected override void OnStart() => Release();
}

/// Only what the lesson shows itself or has lifted above the screens.
public sealed class EnableTutorialDimmer : AHoldHands<TutorialDimmer>
{
    protected override void OnStart() => Hold();
}

public sealed class DisableTutorialDimmer : AHoldHands<TutorialDimmer>
{
    protected override void OnStart() => Release();
}

/// All buttons with a tag answer, or don't. Those that the lesson has switched are as before at its end.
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

/// Game time, in which nothing can be touched.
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

/// Until what the screen shows by itself is over, and the player can touch it.
public sealed class WaitUntilFree : ATreeTask
{
    protected override void OnStart() => Status = TreeStatus.Running;
    protected override TreeStatus OnUpdate() => UIManager.IsDimmerEnabled() ? TreeStatus.Running : TreeStatus.Success;
}

/// A click on the button with this tag, which does its work as always.
public sealed class WaitButton : ATreeTask
{
    SharedTaggedTransform _buttonTransform = null!;

    /// Else it leads past what the lesson is about: the first time, that comes once more.
    readonly bool _isAnswer = true;

    /// Without the button the lesson is over for good, else it waits for another time.
    readonly bool _isSaveOnFailure = false;
    UIButton? _button;

    protected override void OnStart()
    {
        _button = _buttonTransform.Require(Tree)?.Get<UIButton>();
        Status = _button is null ? TreeStatus.Failure : TreeStatus.Running;
        if (_button is not null) _button.Click += OnClick;
        else if (_isSaveOnFailure) TutorialManager.I.SaveCurrTutorial(null);
    }

    void OnClick() => Status = _isAnswer || !TutorialManager.I.IsFirstTimePassedBy() ? TreeStatus.Success : TreeStatus.Failure;

    protected override void OnEnd()
    {
        if (_button is not null) _button.Click -= OnClick;
    }
}

/// Until the player holds the button with this tag, or below it, so that it goes on by itself. Whoever has had time to read that and does
/// something else knows it, too; taps on the button are still what he was doing before.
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

/// The end of a lesson breaks off what is held.
public sealed class WaitLiftedFinger : ATreeTask
{
    protected override void OnStart() => Status = TreeStatus.Running;
    protected override TreeStatus OnUpdate() => World.Input.IsPointerDown ? TreeStatus.Running : TreeStatus.Success;
}

/// Any touch, once the finger has left the screen. It also does whatever it does there. Where no hand points at something, the host says that any
/// touch will do: it answers him as soon as that can be read, and then nothing but a button below it hears it, too. What
/// spends something never does, unless the host speaks of it.
public sealed class WaitTouch : ATreeTask
{
    /// Else the lesson comes again at the next visit.
    bool _isForGood = true;
    /// Else the words stand beside what the player does, and ask for nothing: said once is enough.
    readonly bool _isAnswer = true;
    bool _isAsked, _isTouching, _isTooHasty;
    IDisposable? _hold;

    /// It took the touch that was meant for the host.
    APopup? _spared;

    protected override void OnStart()
    {
        (Status, _isTouching, _isAsked) = (TreeStatus.Running, false, _isAnswer && World.FindTag(TutorialTags.FINGER) is null);
        if (_isAsked) World.FindTag(NodeTags.TEXTBOX)?.Find<UITextBox>()?.ShowPrompt();
    }

    protected override TreeStatus OnUpdate()
    {
        // When it lifts, the finger may already have opened something else.
        if (!_isTouching && World.Input.WentDown && !TopDimmer.I.IsEnabled())
        {
            _spared = _isAsked ? FindSpender() : null;
            if (_spared is not null || _isAsked && TutorialManager.I.CanBeRead && !IsOnButton) _hold = TutorialDimmer.I.Hold(nameof(WaitTouch));
            (_isTouching, _isTooHasty) = (true, _isAnswer && TutorialManager.I.IsTooHasty());
        }
        if (!_isTouching || !World.Input.WentUp) return TreeStatus.Running;
        return _isTooHasty || !_isForGood ? TreeStatus.Failure : TreeStatus.Success;
    }

    UIButton? Pressed => World.Pointer.Over?.Node.FindUp<UIButton>();

    /// The margin of a popup is none.
    bool IsOnButton => Pressed is { } button && Screens.Of(button.Node) is not null;

    /// The popup in which this touch would cost something.
    APopup? FindSpender() => Pressed is { IsPositiveResponse: true } button && Screens.Of(button.Node) is APopup { Spends: true } popup
        && !UICustomHighlightShapeScreen.I.IsLit(World.Input.PointerPosition) ? popup : null;

    protected override void OnEnd()
    {
        _hold?.Dispose();
        // Nor does the second tap of a double one.
        if (_spared.Exists()) _spared.CalmDown();
    }
}

/// Until the game says that something has happened. What it said before doesn't count.
public sealed class WaitCall : ATreeTask
{
    /// The island has come in, or the fair again.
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
