namespace Fernwick;

/// <summary>Runs functions once in the next frame, or again and again about once a second.
/// The repeated ones are spread over the frames, so that no frame takes long.</summary>
public sealed class UpdateManager : SingletonComponent<UpdateManager>
{
    readonly Pass _update = new(), _lateUpdate = new();

    protected override void OnCreate()
    {
        base.OnCreate();
        Enabled = false;
    }

    public void CallFunctionAtUpdate(Action function) => Wake(_update.Once, function);
    public void CallFunctionAtUpdate(Action<object[]> function, params object[] values) => CallFunctionAtUpdate(() => function(values));

    /// <summary>Runs the function in the next late update, which may be that of this frame.</summary>
    public void CallFunctionAtLateUpdate(Action function) => Wake(_lateUpdate.Once, function);
    public void CallFunctionAtLateUpdate(Action<object[]> function, params object[] values) => CallFunctionAtLateUpdate(() => function(values));

    /// <summary>Runs the function about once a second, from the next frame on, until it is removed.</summary>
    public void AddDistributedUpdateFunction(Action function) => Wake(_update.Waiting, function);
    public void RemoveDistributedUpdateFunction(Action function) => _update.Remove(function);
    public void AddDistributedLateUpdateFunction(Action function) => Wake(_lateUpdate.Waiting, function);
    public void RemoveDistributedLateUpdateFunction(Action function) => _lateUpdate.Remove(function);

    void Wake(Queue<Action> queue, Action function)
    {
        queue.Enqueue(function);
        Enabled = true;
    }

    void Wake(List<Action> list, Action function)
    {
        list.Add(function);
        Enabled = true;
    }

    protected override void OnUpdate() => Run(_update);
    protected override void OnLateUpdate() => Run(_lateUpdate);

    void Run(Pass pass)
    {
        pass.Run(World.Clock.RealDelta);
        Enabled = !_update.IsIdle || !_lateUpdate.IsIdle;
    }

    /// <summary>The functions of one kind of update. If a function fails, the next run goes on with the function after it.</summary>
    sealed class Pass
    {
        readonly List<Action> _rotation = [];
        int _next;
        float _elapsed;

        public Queue<Action> Once { get; } = [];

        /// <summary>New functions, which join the rotation in the next run.</summary>
        public List<Action> Waiting { get; } = [];

        public bool IsIdle => Once.Count + Waiting.Count + _rotation.Count == 0;

        public void Run(float delta)
        {
            if (_rotation.Count > 0 && _elapsed >= 1f / _rotation.Count)
            {
                var function = _rotation[_next];
                (_next, _elapsed) = ((_next + 1) % _rotation.Count, 0);
                function();
            }
            while (Waiting.Count > 0)
            {
                var function = Waiting.PopAt(0);
                _rotation.Add(function);
                function();
            }
            _elapsed += delta;
            while (Once.TryDequeue(out var function)) function();
        }

        public void Remove(Action function)
        {
            Waiting.Remove(function);
            var index = _rotation.IndexOf(function);
            if (index < 0) return;
            _rotation.RemoveAt(index);
            if (index < _next) _next--;
            if (_next == _rotation.Count) _next = 0;
        }
    }
}
