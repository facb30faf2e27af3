namespace Fernwick;

/// The hand that shows where to tap.
public sealed class FingerController : Component
{
    TweenAnimation _hop = null!;
    ClipPlayer _hand = null!;
    Node _fingerObject = null!, _ringObject = null!, _textObject = null!;
    Vector2 _textStartPos;

    /// From the tip to the wrist of a hand that comes from the lower right.
    static readonly Vector2 tip = new(-30, 20), wrist = new(150, -190);

    /// What the hand covers on the screen.
    internal Box Reach => Box.FromCorners(_fingerObject.ToWorld(tip), _fingerObject.ToWorld(wrist));

    protected override void OnCreate() => _textStartPos = _textObject.Position;

    /// Look here!
    public void Hop() => _hop.Restart();

    /// Pressed for long instead of tapping.
    public void Hold() => _hand.Play("hold");

    /// It spreads from the tip with each tap.
    public void SetActiveRingObject(bool active) => _ringObject.Active = active;

    public void SetFingerScale(Vector2 scale) => _fingerObject.Scale = scale;

    /// In degrees.
    public void SetFingerAngle(float angle) => _fingerObject.Rotation = angle;

    public void SetText(string textID) => _textObject.Require<Text>().Value = textID == "" ? "" : StringDataManager.I.GetString(textID);

    /// From where the word stands by itself.
    public void SetTextOffset(Vector2 offset) => _textObject.Position = _textStartPos + offset;
}
