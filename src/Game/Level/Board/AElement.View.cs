namespace Fernwick;

public abstract partial class AElement
{
    const string BeamImpactPath = "Effect/ElementDie/PowerUp_Color/BeamImpact";

    Node? _effectParent, _beamImpactEffect;

    /// <summary>Creates the view. `viewID`: 0 for the element's own ID. Does nothing if views or animations are switched off.</summary>
    public virtual void SetView(int viewID)
    {
        if (!Manager.EnabledView || Rules.IsFastMode()) return;
        View = Manager.ElementViewObjManager.InstantiateElementView(viewID == 0 ? ID : viewID);
        if (View is null) return;
        View.Node.SetParent(Node);
        View.Node.Place(Vector2.Zero);
        if (ElementTweeners is not null) BindView(ElementTweeners, View);
        if (View.HasYawnAnim()) Manager.YawnElementManager.AddElement(UID);
    }

    /// <summary>Makes touch tweens scale and shake the view around the middle of all cells that the element covers.</summary>
    void BindView(ElementTweeners tweeners, ElementView view) => tweeners.SetViewTransform(view.Node, Middle);

    public void DestroyView()
    {
        View?.Destroy();
        View = null;
    }

    public void ResetView() => View = null;
    public virtual void UpdateView() { }
    public virtual void UpdateAfterInitBoard() { }

    /// <summary>Gives another view the present look of this element.</summary>
    public void ShowOn(ElementView view)
    {
        var own = View;
        View = view;
        UpdateView();
        View = own;
    }

    /// <summary>Middle of all covered cells, relative to the element's own cell.</summary>
    public Vector2 Middle => GetCoordOffsetList().Aggregate(Vector2.Zero, static (sum, offset) => sum + new Vector2(offset.x, offset.y))
        / GetCoordOffsetList().Count;

    public void Show()
    {
        if (View is null || View.IsShowing()) return;
        View.Show();
        View.SetStage(GetStage(), IsDisabled());
    }

    public void Hide() => View?.Hide();
    public void SetConnectedObject(List<MaskedDirection> neighbours) => View?.SetConnectedObject(Coord, neighbours);

    // ---- effects that move with the element

    /// <summary>Parent node of the effects. Created on first use, because most elements never have effects.</summary>
    Node EffectParent => _effectParent ??= new(World, "EffectParent", Node);

    public void AttachEffect(Node effect) => effect.SetParent(EffectParent, keepPlace: true);

    public void ClearEffect()
    {
        if (_effectParent is null) return;
        for (var i = _effectParent.Children.Length - 1; i >= 0; i--) Manager.ReturnEffect(_effectParent.Children[i]);
        _beamImpactEffect = null;
    }

    /// <summary>Shows that the beam of a colour power-up holds the element.</summary>
    public void PlayCCBeamConnectTween()
    {
        if (ElementTweeners is null) return;
        ElementTweeners.PlayCCBeamConnectTween();
        _beamImpactEffect = Manager.ShowEffect(BeamImpactPath, Node.WorldPosition);
        if (_beamImpactEffect is null) return;
        _beamImpactEffect.SetParent(EffectParent);
        _beamImpactEffect.Place(Vector2.Zero);
    }

    public void StopCCBeamConnectTween()
    {
        ElementTweeners?.StopCCBeamConnectTween();
        if (_beamImpactEffect is null) return;
        Manager.ReturnEffect(_beamImpactEffect);
        _beamImpactEffect = null;
    }

    // ---- movements

    public void StopTweens() => ElementTweeners?.StopAllTweens();

    public virtual void Move(Vector2 position, bool changeSortingLayer)
    {
        if (MoveWith(ElementTweeners?.MoveTween, position) && changeSortingLayer) View?.RaiseAboveOthers();
    }

    /// <summary>Moves the element by the tween. Without a tween, or in fast mode,
    /// puts the element at its new position at once and returns false.</summary>
    protected bool MoveWith(TweenAnimation? tween, Vector2 position)
    {
        IsMoving = tween is not null && !Rules.IsFastMode();
        if (IsMoving) ElementTweeners!.Replay(tween!, position);
        else Node.WorldPosition = position;
        return IsMoving;
    }

    protected virtual void OnCompleteMoveTween()
    {
        IsMoving = false;
        View?.ResetSortingLayer();
    }

    Routine? _shake;

    /// <summary>Shakes the element after a tap that had no effect.</summary>
    public void InvalidTouch()
    {
        if (_tweenOnInvalidTouch && Board.GetCellInView(Coord) is { } cell && ElementTweeners?.PlayInvalidTouchTweens() == true)
            _shake = StartRoutine(ProcessInvalidTouch(cell, ElementTweeners));
    }

    /// <summary>Locks the cell until the element stops shaking. If the element dies before, it stops `_shake`, which unlocks the cell, too.</summary>
    IEnumerator<Wait> ProcessInvalidTouch(BoardCell cell, ElementTweeners tweeners)
    {
        using var closed = cell.Lock(BoardCellLockID.InvalidTouch);
        IsMoving = true;
        try
        {
            while (tweeners.IsShaking) yield return Wait.NextFrame;
        }
        finally
        {
            IsMoving = false;
        }
    }
}
