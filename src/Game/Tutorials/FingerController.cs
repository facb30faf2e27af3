namespace Fernwick;

/// The hand that shows where to tap.
public sealed class FingerController : Component
{
    TweenAnimation _hop = null!;
    ClipPlayer _hand = null!;
    Node _fingerObject = null!, _ringObject = null!, _textObject = null!;
    Vector2 _textStartPos;

    /// Two corners of the hand's picture when the hand comes from the lower right: `_tip` at the fingertip, `_wrist` at the other end.
    static readonly Vector2 _tip = new(-30, 20), _wrist = new(150, -190);

    /// The part of the screen that the hand covers.
    internal Box Reach => Box.FromCorners(_fingerObject.ToWorld(_tip), _fingerObject.ToWorld(_wrist));

    protected override void OnCreate() => _textStartPos = _textObject.Position;

    /// Lets the finger jump, so that the player notices it.
    public void Hop() => _hop.Restart();

    /// Keeps the finger down, instead of tapping.
    public void Hold() => _hand.Play("hold");

    /// Shows or hides the ring that spreads from the fingertip with each tap.
    public void SetActiveRingObject(bool active) => _ringObject.Active = active;

    public void SetFingerScale(Vector2 scale) => _fingerObject.Scale = scale;

    /// `angle`: in degrees.
    public void SetFingerAngle(float angle) => _fingerObject.Rotation = angle;

    public void SetText(string textID) => _textObject.Require<Text>().Value = textID == "" ? "" : StringDataManager.I.GetString(textID);

    /// `offset`: distance from the usual place of the text.
    public void SetTextOffset(Vector2 offset) => _textObject.Position = _textStartPos + offset;
}
