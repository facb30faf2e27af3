namespace Fernwick;

/// <summary>An action that takes time when an element dies, such as an explosion, a flight or a last movement.
/// A component of the element's template.</summary>
public abstract class AElementDieAction : Component
{
    bool _isGoal, _hasSentIcon;
    IDisposable? _move;

    /// <summary>True if the board doesn't have to wait for this action.</summary>
    public bool IgnorePlaying;

    /// <summary>True if the element is drawn above other elements during the action.</summary>
    public bool ChangeSortingLayer = true;

    public AElement Element { get; private set; } = null!;

    /// <summary>The element as the cause of hits. `Element` can't be used for that:
    /// the pooled object may be another element before the action ends.</summary>
    protected Actor Self { get; private set; }

    /// <summary>Cells that the action has locked. These cells are unlocked when the element is destroyed, at the latest.</summary>
    protected CellLocks Locks { get; } = new();

    protected InGameManager Manager { get; private set; } = null!;
    protected IBoardRules Rules => Board.Rules;
    protected Board Board => Manager.Board;

    /// <summary>True if the element stays on the board during the action, and dies at its end.</summary>
    public virtual bool DieAfterAction => false;

    /// <summary>True if the action counts the element's goal: for the rules at its beginning, and on the screen at its end.
    /// If false, the death counts the goal.</summary>
    public virtual bool HasGoalProcess => true;

    public void Init(AElement element)
    {
        Element = element;
        OnInit();
    }

    protected virtual void OnInit() { }
    protected virtual void OnRun() { }
    protected virtual void OnStop() { }
    protected virtual void PreAction() { }
    protected abstract IEnumerator<Wait> OnProcessRun();
    protected virtual void PostAction_BeforeDestroy() { }
    protected virtual void PostAction_AfterDestroy() { }

    public void Run()
    {
        Manager = World.Get<InGameManager>();
        _isGoal = _hasSentIcon = false;
        Self = Element.AsActor;
        OnRun();
        StartRoutine(ProcessRun());
    }

    /// <summary>An exception in `OnProcessRun` ends only that routine: the element is still destroyed, and its locks are released.</summary>
    IEnumerator<Wait> ProcessRun()
    {
        Rules.SetAllIsPlaying(true);
        Manager.DieActionElementManager.AddElement(this);
        if (!IgnorePlaying) _move = Board.Lock(InGameLogicLockType.DieAction);
        if (ChangeSortingLayer) Element.View?.RaiseAboveOthers();
        _isGoal = Element.ObtainGoal_ExceptUI();
        PreAction();
        yield return Wait.For(OnProcessRun());
        PostAction_BeforeDestroy();
        Locks.Dispose();
        if (!_hasSentIcon) ObtainGoal_OnlyUI();
        EndElement();
        PostAction_AfterDestroy();
    }

    /// <summary>Correction for the goal counter on the screen: 1 if the element has left the board but its goal icon has not started to fly yet, -1
    /// if the icon flies already but the element is still on the board.</summary>
    public int CounterCorrection => !_isGoal || _hasSentIcon != DieAfterAction ? 0 : DieAfterAction ? -1 : 1;

    /// <summary>Sends the goal icon to its counter. An action may call this before its end.</summary>
    public void ObtainGoal_OnlyUI()
    {
        _hasSentIcon = true;
        if (_isGoal) Element.ObtainGoal_OnlyUI();
    }

    protected virtual void EndElement()
    {
        EndOnBoard();
        Element.Destroy();
    }

    /// <summary>Releases all locks for which the board waits. If the element has stayed on the board for the action, lets it die now.</summary>
    protected void EndOnBoard()
    {
        LetGo();
        if (!Element.IsDieAfterAction()) return;
        Board.Remove(Element);
        Element.Die();
    }

    void LetGo()
    {
        Locks.Dispose();
        _move?.Dispose();
        if (Self.UID != 0) Manager.DieActionElementManager.RemoveElement(Self.UID);
    }

    /// <summary>Ends the action. If a step of the action itself calls this, the step still runs until its next `yield`.</summary>
    public void Stop()
    {
        StopRoutines();
        LetGo();
        OnStop();
    }
}
