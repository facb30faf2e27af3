namespace Fernwick;

/// An element dies in one of two orders: off the board and dead first, then its die action; or, when that asks for it, the action first, on the board.
public abstract partial class AElement
{
    /// How the goal of a dying element is to fly; kept while an action runs before the death.
    readonly record struct DeathShow(bool ShowEffect, int FlyingGoalGroupIndex, int FlyingGoalCount, bool UseRandomOffsetUnit);

    DeathShow _deathShow;

    /// Pieces burst outward from where they are struck, so much later with each cell.
    const float BurstTerm = 0.02f;

    /// How long after its death it is seen to burst.
    public float BurstDelay { get; private set; }

    public void BurstAwayFrom(Coord struck) => BurstDelay = BurstTerm * Coord.Distance(Coord, struck);

    public virtual bool IsValidDieAction() => DieAction is not null;
    public bool IsDieAfterAction() => IsValidDieAction() && DieAction!.DieAfterAction;

    /// The board has let go of it: it dies now, and its action plays afterwards.
    public void DieBeforeAction(bool showEffect, int flyingGoalGroupIndex, int flyingGoalCount, bool useRandomOffsetUnit)
    {
        if (IsDestroyed)
        {
            LogInvalidDeath("Already destroyed");
            return;
        }
        if (IsDead) return;
        BeginDeath();
        OnDieBeforeAction();
        _deathShow = new(showEffect, flyingGoalGroupIndex, flyingGoalCount, useRandomOffsetUnit);
        try
        {
            Die();
            if (IsValidDieAction())
            {
                DieAction!.Run();
                return;
            }
        }
        catch (Exception e)
        {
            // Its picture must not stay behind on the board.
            Log.Error("Board", $"{GetPrintText()}: error in its death.", e);
        }
        Destroy();
    }

    /// It stays on the board until its action has ended.
    public void ActionBeforeDie(bool showEffect, int flyingGoalGroupIndex, int flyingGoalCount, bool useRandomOffsetUnit)
    {
        if (IsDead)
        {
            LogInvalidDeath("Already dead");
            return;
        }
        BeginDeath();
        _deathShow = new(showEffect, flyingGoalGroupIndex, flyingGoalCount, useRandomOffsetUnit);
        DieAction!.Run();
    }

    void BeginDeath()
    {
        _shake?.Stop();
        (IsMoving, IsDead, IsFalling) = (false, true, false);
        Manager.YawnElementManager.RemoveElement(UID);
    }

    protected virtual void OnDieBeforeAction() { }

    /// The death itself: counts, effect, sound, whatever takes its place, and its goal.
    public void Die()
    {
        Manager.MissionManager.AddDestroyedElement(ID, this);
        if (Common.IsPowerUpID(LastHitFromElementID)) Manager.MissionManager.AddDestroyedElementByPowerUp(ID, this);
        if (View is not null) ShowDeath(View);
        ChangeElement(LastHitFromElementUID, LastHitFromElementID);
        try
        {
            OnDie(_deathShow.FlyingGoalGroupIndex, _deathShow.FlyingGoalCount, _deathShow.UseRandomOffsetUnit);
        }
        catch (Exception e)
        {
            Log.Error("Board", $"{GetPrintText()}: error in OnDie.", e);
        }
    }

    void ShowDeath(AElementView view)
    {
        if (_deathShow.ShowEffect && view.InstantiateDieEffect() is { } effect)
        {
            Manager.PutEffect(effect, Node.WorldPosition);
            effect.Get<Pop>()?.Burst(BurstDelay);
        }
        if (view.GetDieAudioName() is { Length: > 0 } sound) World.Sounds.Play(sound);
        view.OnDie(Coord);
    }

    /// Puts its replacement in its place.
    protected abstract AElement? ChangeElement(uint hitFromElementUID, int hitFromElementID);

    protected virtual void OnDie(int flyingGoalGroupIndex, int flyingGoalCount, bool useRandomOffsetUnit)
    {
        if (DieAction is not { HasGoalProcess: true }) ObtainGoal(flyingGoalGroupIndex, flyingGoalCount, useRandomOffsetUnit);
    }

    public virtual void OnRemoved() { }

    void LogInvalidDeath(string why) =>
        Log.Error("Board",
            $"Invalid die. {why}. FileLevelGroup : {Manager.StartInfo.fileLevelGroupID}, FileLevel : {Manager.StartInfo.fileLevelID}, ID : {ID}, Coord : {Coord}");

    // ---- its goal

    public void ObtainGoal(int flyingGoalGroupIndex, int flyingGoalCount, bool useRandomOffsetUnit) =>
        Logic.ObtainGoal(this, ID, GroupGoalID, 1, flyingGoalGroupIndex, flyingGoalCount, IconScaleAtStart, IconScaleAtEnd, useRandomOffsetUnit);

    public bool ObtainGoal_ExceptUI() => Logic.ObtainGoal_ExceptUI(this, ID, GroupGoalID, 1, IconScaleAtStart, IconScaleAtEnd);
    public void ObtainGoal_OnlyUI() => Logic.ObtainGoal_OnlyUI(this, ID, GroupGoalID, 1, IconScaleAtStart, IconScaleAtEnd);

    protected float IconScaleAtStart => View?.GetFlyingIconScale_Start() ?? 0;
    protected float IconScaleAtEnd => View?.GetFlyingIconScale_End() ?? 0;

    public virtual Picture? GetFlyingGoalIcon() => FlyingGoalIcon;
    public virtual Vector2 GetFlyingGoalIconPos() => View?.GetFlyingGoalIconPos() ?? Node.WorldPosition;
}
