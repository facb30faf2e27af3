namespace Fernwick;

// Steps that pass values on to other steps, through variables of the lesson's tree.

/// <summary>Makes a list with one cell, for steps that need a list.</summary>
public sealed class CoordToCoordList : ATreeTask
{
    SharedCoord _coord = null!;
    SharedCoordList _coordList = null!;

    protected override void OnStart() => _coordList.Set(Tree, [_coord.Get(Tree)]);
}

/// <summary>Stores the node with this tag, or null if there is none.
/// If `_isSaveOnFailure` is true, a lesson that doesn't find the node is over for good.</summary>
public sealed class TaggedTransformToGameObject : ATreeTask
{
    SharedTaggedTransform _taggedTransform = null!;
    bool _isSaveOnFailure = false;
    SharedObject<Node> _storeResult = null!;

    protected override void OnStart()
    {
        var found = _taggedTransform.GetTransform(Tree);
        _storeResult.Set(Tree, found);
        if (found is not null || !_isSaveOnFailure) return;
        TutorialManager.I.SaveCurrTutorial(null);
        Status = TreeStatus.Failure;
    }
}

public sealed class TaggedTransformToGameObjectList : ATreeTask
{
    SharedTaggedTransform _taggedTransform = null!;
    SharedObject<List<Node>> _storeResult = null!;

    protected override void OnStart()
    {
        if (_taggedTransform.GetGameObjects(Tree) is { Count: > 0 } found) _storeResult.Set(Tree, found);
    }
}

public sealed class TaggedTransformToCamera : ATreeTask
{
    SharedTaggedTransform _taggedTransform = null!;
    SharedObject<Camera> _storeResult = null!;

    protected override void OnStart() => _storeResult.Set(Tree, _taggedTransform.GetTransform(Tree)?.Get<Camera>());
}

/// <summary>Runs the steps inside it for each value of a list. Ends when one of them fails, unless `_endOnFailure` is false.</summary>
public abstract class AIterate<T> : ACompositeTask
{
    protected bool _endOnFailure = true;
    Sequence _round = null!;
    int _index;

    protected abstract IReadOnlyList<T> List { get; }
    protected abstract void Store(T value);

    protected override void OnStart()
    {
        base.OnStart();
        (_round, _index) = (new(_tasks), 0);
        if (List.Count > 0) Store(List[0]);
    }

    protected override TreeStatus OnUpdate()
    {
        var last = TreeStatus.Success;
        while (_index < List.Count)
        {
            last = _round.Tick(Tree);
            if (last == TreeStatus.Running || last == TreeStatus.Failure && _endOnFailure) return last;
            if (++_index < List.Count) Store(List[_index]);
        }
        return last;
    }

    protected override void OnEnd() => _round.Abort();
}

public sealed class IterateIntList : AIterate<int>
{
    SharedIntList _intList = null!;
    SharedValue<int> _storeCurrValue = null!;

    protected override IReadOnlyList<int> List => _intList.Get(Tree);
    protected override void Store(int value) => _storeCurrValue.Set(Tree, value);
}

public sealed class IterateGameObjectList : AIterate<Node>
{
    SharedObject<List<Node>> _gameObjectList = null!;
    SharedObject<Node> _storeCurrValue = null!;

    protected override IReadOnlyList<Node> List => _gameObjectList.Get(Tree) ?? [];
    protected override void Store(Node value) => _storeCurrValue.Set(Tree, value);
}
