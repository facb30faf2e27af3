namespace Fernwick;

/// <summary>A thing that is collected as a goal, but never lies on the board.</summary>
public sealed class BE_Goal : ABaseElement
{
    public override bool IsReal() => false;
    public override float GetRemainValue() => throw new NotSupportedException($"{ElementName} is never on the board.");
    protected override ASS_Element GetSnapshotInstance() => throw new NotSupportedException($"{ElementName} is never on the board.");
}
