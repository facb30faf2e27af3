namespace Fernwick;

/// Something that takes time when an element dies: an explosion, a flight, a last movement. Each is a component of the element's template.
public abstract class AElementDieAction : Component
{
    bool _isGoal, _hasSentIcon;
    IDisposable? _move;

    /// True if the board doesn't have to wait for this action.
    public bool IgnorePlaying;

    /// True if the element is drawn above the others during the action.
    public bool ChangeSortingLayer = true;

    public AElement Element { get; private set; } = null!;

    /// The element as the cause of the hits. Its pooled object may be another element before the action ends.
    protected Actor Self { get; private set; }

    /// Cells that the action has locked. They are unlocked when the element is destroyed, at the latest.
    protected CellLocks Locks { get; } = new();

    protected InGameManager Manager { get; private set; } = null!;
    protected IBoardRules Rules => Board.Rules;
    protected Board Board => Manager.Board;

    /// True if the element stays on the board during the action, and dies at its end.
    public virtual bool DieAfterAction => false;

    /// True if the action counts the element's goal: at its beginning for the rules, and at its end for the screen. Otherwise the death counts it.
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

    /// An exception in `OnProcessRun` ends only that routine: the element is still destroyed, and its locks are released.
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

    /// Correction for the goal counter on the screen: 1 if the element has left the board but its goal icon hasn't set off yet, -1 if the icon has
    /// set off but the element is still on the board.
    public int CounterCorrection => !_isGoal || _hasSentIcon != DieAfterAction ? 0 : DieAfterAction ? -1 : 1;

    /// Sends the goal icon to its counter. An action may call this before its end.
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

    /// Releases everything that the board waits for, and removes an element that has stayed on the board for the action.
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

    /// Ends the action. If one of its own steps calls this, that step still runs on to its next `yield`.
    public void Stop()
    {
        StopRoutines();
        LetGo();
        OnStop();
    }
}
