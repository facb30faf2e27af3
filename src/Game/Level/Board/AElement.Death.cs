namespace Fernwick;

/// <summary>Lets an element die. `Die` is the death itself. The element's die action, such as an explosion, runs after or before the death:
/// `DieBeforeAction`, the usual way: the element leaves the board and dies, and then the action runs, if there is one.
/// `ActionBeforeDie`, for actions with `DieAfterAction`: the action runs while the element is still on the board, and ends with `Die`.</summary>
public abstract partial class AElement
{
    // Parameters of the death, kept until `Die` runs: a die action may come first.
    bool _showDieEffect;
    Flight _goalFlight;

    /// <summary>Seconds of delay for each cell of distance from the hit, so that pieces burst from there outward.</summary>
    const float BurstTerm = 0.02f;

    /// <summary>Seconds between the death and its burst effect.</summary>
    public float BurstDelay { get; private set; }

    public void BurstAwayFrom(Coord struck) => BurstDelay = BurstTerm * Coord.Distance(Coord, struck);

    public virtual bool IsValidDieAction() => DieAction is not null;

    /// <summary>True if the element must die by `ActionBeforeDie`, false for `DieBeforeAction`.</summary>
    public bool IsDieAfterAction() => IsValidDieAction() && DieAction!.DieAfterAction;

    /// <summary>Called when the element has left the board.</summary>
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
            // Go on to `Destroy`: otherwise the picture would stay on the board.
            Log.Error("Board", $"{GetPrintText()}: error in its death.", e);
        }
        Destroy();
    }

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

    /// <summary>Counts the death for missions, shows the death, creates the element that replaces this one, and counts the goal.</summary>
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

    /// <summary>Creates the element that takes the place of this one. Returns null if there is none.</summary>
    protected abstract AElement? ChangeElement(Actor hitter);

    protected virtual void OnDie()
    {
        if (DieAction is not { HasGoalProcess: true }) ObtainGoal(_goalFlight);
    }

    void LogInvalidDeath(string why) =>
        Log.Error("Board",
            $"Invalid die. {why}. FileLevelGroup : {Manager.StartInfo.fileLevelGroupID}, FileLevel : {Manager.StartInfo.fileLevelID}, "
                + $"ID : {ID}, Coord : {Coord}");

    // ---- goals

    public void ObtainGoal(Flight flight = default) => Rules.ObtainGoal(MakeGoal(ID, GroupGoalID, flight));
    public bool ObtainGoal_ExceptUI() => Rules.ObtainGoal_ExceptUI(MakeGoal(ID, GroupGoalID));
    public void ObtainGoal_OnlyUI() => Rules.ObtainGoal_OnlyUI(MakeGoal(ID, GroupGoalID));

    /// <summary>Returns a goal that this element brings. `goalID`: the element's own ID,
    /// or that of a product that is only counted and never lies on the board.</summary>
    protected ObtainedGoal MakeGoal(int goalID, int groupGoalID, Flight flight = default) =>
        new(this, goalID, groupGoalID,
            View is null ? flight : flight with { StartScale = View.FlyingIconScale_Start, EndScale = View.FlyingIconScale_End });

    public virtual Picture? GetFlyingGoalIcon() => FlyingGoalIcon;
    public virtual Vector2 GetFlyingGoalIconPos() => View?.GetFlyingGoalIconPos() ?? Node.WorldPosition;
}
