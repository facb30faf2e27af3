namespace Fernwick;

/// <summary>Keeps its node upright, however the parents are rotated.</summary>
public sealed class Billboard : Component
{
    protected override void OnLateUpdate()
    {
        var turn = 0f;
        for (var parent = Node.Parent; parent is not null; parent = parent.Parent) turn += parent.Rotation;
        Node.Rotation = -turn;
    }
}
