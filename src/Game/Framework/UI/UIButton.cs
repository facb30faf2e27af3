#pragma warning disable CS0067, CS0169, CS0414, CS0649
namespace Fernwick;

/// Clicks when a press that began on it ends on it and was no drag. It sinks while it is pressed.
public sealed partial class UIButton : Component, IPointerDown, IPointerHover
{
    bool _useTweenScale = true;
    bool _playDefaultBtnSound = true;
    Vector2 _scaleTarget = new(0.9f);

    /// What sinks; the button itself if none.
    Node? _targetTransform;

    Node? _objectIfEnabled, _objectIfDisabled;

    /// An answer that says yes, for the reports of clicks.
    bool _isPositiveResponse = true;

    public bool UseTweenScale { get => _useTweenScale; set => _useTweenScale = value; }
    public bool PlayDefaultBtnSound { get => _playDefaultBtnSound; set => _playDefaultBtnSound = value; }
    public Vector2 ScaleTarget { get => _scaleTarget; set => _scaleTarget = value; }
    public Node? TargetTransform { get => _targetTransform; set => _targetTransform = value; }

    public event Action? Click;

    /// Off: it looks disabled and does not answer.
    public bool Interactable { get; set; } = true;

    public void OnPointerDown(PointerPress press) { }
    public void OnPointerUp(PointerPress press) { }
    public void OnPointerEnter() { }
    public void OnPointerExit() { }
}
