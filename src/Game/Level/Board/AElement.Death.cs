namespace Fernwick;

/// An element dies in one of two orders: off the board and dead first, then its die
/// action; or, when that asks for it, the action first, on the board.
public abstract partial class AElement
{
    // What is seen of the death; kept while an action runs before it.
    bool _showDieEffect;
    Flight _goalFlight;

    /// Pieces burst outward from where they are struck, so much later with each cell.
    const float BurstTerm = 0.02f;

    /// How long after its death it is seen to burst.
    public float BurstDelay { get; private set; }

    public void BurstAwayFrom(Coord struck) => BurstDelay = BurstTerm * Coord.Distance(Coord, struck);

    public virtual bool IsValidDieAction() => DieAction is not null;
    public bool IsDieAfterAction() => IsValidDieAction() && DieAction!.DieAfterAction;

    /// The board has let go of it: it dies now, and its action plays afterwards.
    public void DieBeforeAction(bool showEffect, Flight goalFlight)
    {
        if (IsDestroyed)
        {
            LogInvalidDeath("Already destroyed");
            return;
        }
        if (IsDead) return;
        BeginDeath();
        OnDieBeforeAction();
        (_showDieEffect, _goalFlight) = (showEffect, goalFlight);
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
    public void ActionBeforeDie(bool showEffect, Flight goalFlight)
    {
        if (IsDead)
        {
            LogInvalidDeath("Already dead");
            return;
        }
        BeginDeath();
        (_showDieEffect, _goalFlight) = (showEffect, goalFlight);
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
        if (ElementIDs.IsPowerUpID(LastHitFromElementID)) Manager.MissionManager.AddDestroyedElementByPowerUp(ID, this);
        if (View is not null) ShowDeath(View);
        ChangeElement(LastHitter);
        try
        {
            OnDie();
        }
        catch (Exception e)
        {
            Log.Error("Board", $"{GetPrintText()}: error in OnDie.", e);
        }
    }

    void ShowDeath(ElementView view)
    {
        if (_showDieEffect && view.InstantiateDieEffect() is { } effect)
        {
            Manager.PutEffect(effect, Node.WorldPosition);
            effect.Get<Pop>()?.Burst(BurstDelay);
        }
        if (view.DieAudioName is { Length: > 0 } sound) World.Sounds.Play(sound);
        view.OnDie(Coord);
    }

    /// Puts its replacement in its place.
    protected abstract AElement? ChangeElement(Actor hitter);

    protected virtual void OnDie()
    {
        if (DieAction is not { HasGoalProcess: true }) ObtainGoal(_goalFlight);
    }

    void LogInvalidDeath(string why) =>
        Log.Error("Board",
            $"Invalid die. {why}. FileLevelGroup : {Manager.StartInfo.fileLevelGroupID}, FileLevel : {Manager.StartInfo.fileLevelID}, "
                + $"ID : {ID}, Coord : {Coord}");

    // ---- its goal

    public void ObtainGoal(Flight flight = default) => Rules.ObtainGoal(MakeGoal(ID, GroupGoalID, flight));
    public bool ObtainGoal_ExceptUI() => Rules.ObtainGoal_ExceptUI(MakeGoal(ID, GroupGoalID));
    public void ObtainGoal_OnlyUI() => Rules.ObtainGoal_OnlyUI(MakeGoal(ID, GroupGoalID));

    /// Its own goal, or that of something that it brings forth without a place on the board.
    protected ObtainedGoal MakeGoal(int goalID, int groupGoalID, Flight flight = default) =>
        new(this, goalID, groupGoalID,
            View is null ? flight : flight with { StartScale = View.FlyingIconScale_Start, EndScale = View.FlyingIconScale_End });

    public virtual Picture? GetFlyingGoalIcon() => FlyingGoalIcon;
    public virtual Vector2 GetFlyingGoalIconPos() => View?.GetFlyingGoalIconPos() ?? Node.WorldPosition;
}
