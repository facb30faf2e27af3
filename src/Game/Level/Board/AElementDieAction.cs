namespace Fernwick;

/// What an element does, over time, when it dies: an explosion, a flight, a last movement. It sits on the element's template.
public abstract class AElementDieAction : Component
{
    bool _obtainedGoal, _called_ObtainGoal_OnlyUI;
    IDisposable? _move;

    /// The board need not wait for it.
    public bool IgnorePlaying;

    /// Shows the element above the others meanwhile.
    public bool ChangeSortingLayer = true;

    public AElement Element { get; private set; } = null!;

    /// The element as the one whose hits these are. Its object may be another one by the end.
    protected Actor Self { get; private set; }

    /// The cells that it keeps closed. They open when it lets go of them, and at the latest with the end of its element.
    protected CellLocks Locks { get; } = new();

    protected InGameManager Manager { get; private set; } = null!;
    protected IBoardRules Rules => Board.Rules;
    protected Board Board => Manager.Board;

    /// The element stays alive and on the board until the action has ended.
    public virtual bool DieAfterAction => false;

    /// The action, not the death, brings in the element's goal.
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
        _obtainedGoal = _called_ObtainGoal_OnlyUI = false;
        Self = Element.AsActor;
        OnRun();
        StartRoutine(ProcessRun());
    }

    /// An error in the action's own steps ends those only. The element still goes, and with it whatever they had locked.
    IEnumerator<Wait> ProcessRun()
    {
        Rules.SetAllIsPlaying(true);
        Manager.DieActionElementManager.AddElement(this);
        if (!IgnorePlaying) _move = Board.Lock(InGameLogicLockType.DieAction);
        if (ChangeSortingLayer) Element.View?.RaiseAboveOthers();
        _obtainedGoal = Element.ObtainGoal_ExceptUI();
        PreAction();
        yield return Wait.For(OnProcessRun());
        PostAction_BeforeDestroy();
        Locks.Dispose();
        if (!_called_ObtainGoal_OnlyUI) ObtainGoal_OnlyUI();
        EndElement();
        PostAction_AfterDestroy();
    }

    /// 1 when the board has lost it and its goal has yet to set off, -1 when that is on its way from an element that still stands there.
    public int Unseen => !_obtainedGoal || _called_ObtainGoal_OnlyUI != DieAfterAction ? 0 : DieAfterAction ? -1 : 1;

    /// Shows the goal on its way; an action may do so before its end.
    public void ObtainGoal_OnlyUI()
    {
        _called_ObtainGoal_OnlyUI = true;
        if (_obtainedGoal) Element.ObtainGoal_OnlyUI();
    }

    protected virtual void EndElement()
    {
        EndOnBoard();
        Element.Destroy();
    }

    /// Whatever the board waits for is over.
    protected void EndOnBoard()
    {
        LetGo();
        if (Element.IsDieAfterAction())
        {
            if (ElementIDs.IsBaseElementID(Element.ID)) Board.RemoveBaseElement(Element.Coord);
            else Board.RemoveCoverElement(Element.Coord);
            Element.Die();
        }
    }

    void LetGo()
    {
        Locks.Dispose();
        _move?.Dispose();
        if (Self.UID != 0) Manager.DieActionElementManager.RemoveElement(Self.UID);
    }

    /// The step that runs right now still goes on to its next wait.
    public void Stop()
    {
        StopRoutines();
        LetGo();
        OnStop();
    }
}
