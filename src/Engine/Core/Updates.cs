namespace Engine;

/// <summary>Calls the start and update hooks of a world's components, in the order in which they were enabled.</summary>
sealed class Updates
{
    readonly List<Component?> _updates = [], _lateUpdates = [];
    readonly List<Component> _starts = [];

    /// <summary>Called when a component has become active or inactive.</summary>
    internal void SetActive(Component component, bool active)
    {
        if (active && !component.IsStarted && component.Overrides(Component.Hook.Start)) _starts.Add(component);
        if (component.Overrides(Component.Hook.Update)) SetActive(_updates, component, ref component.UpdateSlot, active);
        if (component.Overrides(Component.Hook.LateUpdate)) SetActive(_lateUpdates, component, ref component.LateUpdateSlot, active);
    }

    static void SetActive(List<Component?> list, Component component, ref int slot, bool active)
    {
        if (active)
        {
            slot = list.Count;
            list.Add(component);
        }
        else if (slot >= 0)
        {
            list[slot] = null;
            slot = -1;
        }
    }

    internal void Update()
    {
        Start();
        Run(_updates, Component.Hook.Update);
    }

    internal void LateUpdate()
    {
        Start();
        Run(_lateUpdates, Component.Hook.LateUpdate);
    }

    void Start()
    {
        for (var i = 0; i < _starts.Count; i++)
        {
            var component = _starts[i];
            if (!component.IsActive || component.IsStarted) continue;
            component.IsStarted = true;
            component.Call(Component.Hook.Start);
        }
        _starts.Clear();
    }

    void Run(List<Component?> list, Component.Hook hook)
    {
        // Components that are enabled during this loop get their first call in the next frame.
        for (int i = 0, count = list.Count; i < count; i++) list[i]?.Call(hook);

        var kept = 0;
        for (var i = 0; i < list.Count; i++)
        {
            if (list[i] is not { } component) continue;
            if (kept != i)
            {
                if (hook == Component.Hook.Update) component.UpdateSlot = kept;
                else component.LateUpdateSlot = kept;
                list[kept] = component;
            }
            kept++;
        }
        list.RemoveRange(kept, list.Count - kept);
    }
}
