namespace Fernwick;

/// <summary>The hand that shows where to tap.</summary>
public sealed class FingerController : Component
{
    TweenAnimation _hop = null!;
    ClipPlayer _hand = null!;
    Node _fingerObject = null!, _ringObject = null!, _textObject = null!;
    Vector2 _textStartPos;

    /// <summary>Two corners of the hand's picture when the hand comes from the lower right:
    /// `_tip` at the fingertip, `_wrist` at the other end.</summary>
    static readonly Vector2 _tip = new(-30, 20), _wrist = new(150, -190);

    /// <summary>The part of the screen that the hand covers.</summary>
    internal Box Reach => Box.FromCorners(_fingerObject.ToWorld(_tip), _fingerObject.ToWorld(_wrist));

    protected override void OnCreate() => _textStartPos = _textObject.Position;

    /// <summary>Lets the finger jump, so that the player notices it.</summary>
    public void Hop() => _hop.Restart();

    /// <summary>Keeps the finger down, instead of tapping.</summary>
    public void Hold() => _hand.Play("hold");

    /// <summary>Shows or hides the ring that spreads from the fingertip with each tap.</summary>
    public void SetActiveRingObject(bool active) => _ringObject.Active = active;

    public void SetFingerScale(Vector2 scale) => _fingerObject.Scale = scale;

    /// <summary>`angle`: in degrees.</summary>
    public void SetFingerAngle(float angle) => _fingerObject.Rotation = angle;

    public void SetText(string textID) => _textObject.Require<Text>().Value = textID == "" ? "" : StringDataManager.I.GetString(textID);

    /// <summary>`offset`: distance from the usual place of the text.</summary>
    public void SetTextOffset(Vector2 offset) => _textObject.Position = _textStartPos + offset;
}
