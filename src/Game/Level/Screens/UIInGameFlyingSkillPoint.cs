namespace Fernwick;

/// <summary>A point for the skill: from a power-up on the board to the gauge, or into another power-up.</summary>
public sealed class UIInGameFlyingSkillPoint : AFlyingIcon
{
    const float SecondsToPowerUp = 0.25f;
    const string HitEffect = "Effect/Reward/particle_ui_getReward";

    InGameManager? _level;
    IDisposable? _move;
    Action _arrived = static () => { };

    /// <summary>Prepares the flight. The level waits for its end.</summary>
    public void Init(InGameManager level, Action arrived)
    {
        (_level, _arrived, _move) = (level, arrived, level.Board.Lock(InGameLogicLockType.FlyingSkillPoint));
        level.FlyingSkillPointManager.AddFlyingSkillPoint(Node);
    }

    protected override void OnDestroy() => _move?.Dispose();

    /// <summary>`index`: number of points from the same frame that start before this one.</summary>
    public void MoveTo(Vector2 from, Vector2 to, int index) => StartRoutine(Process(from, to, index));

    IEnumerator<Wait> Process(Vector2 from, Vector2 to, int index)
    {
        World.Sounds.Play("sfx_skillEnergy_appear");
        yield return Wait.For(Fly(from, to, new(index, index + 1, HasOwnBow: true, StartScale: 1, EndScale: 1.5f)));
        Template.Get(HitEffect).Instantiate(World, Node.Parent!).WorldPosition = to;
        _level?.FlyingSkillPointManager.RemoveFlyingSkillPoint(Node);
        _move?.Dispose();
        Node.Destroy();
        _arrived();
    }

    /// <summary>Flies straight to another power-up. The level doesn't wait for the end of this flight.</summary>
    public void MoveStraight(Vector2 from, Vector2 to)
    {
        Node.WorldPosition = from;
        Node.MoveWorldTo(to, SecondsToPowerUp).OnComplete(Node.Destroy);
    }
}
