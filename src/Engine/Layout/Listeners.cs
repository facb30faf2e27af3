namespace Engine;

/// <summary>The components of one node that get a pointer event. Those that were told of its beginning are always told of its end.</summary>
sealed class Listeners<T> where T : class
{
    readonly List<T> _members = [];

    internal Node? Node { get; private set; }

    /// <summary>Returns the nearest node, from this one upward, that has a component for the event.
    /// Null if there is none, or if a `Group` there is not interactable.</summary>
    internal static Node? Find(Node? from)
    {
        while (from is not null && !Listens(from)) from = from.Parent;
        for (var group = from?.FindUp<Group>(); group is not null; group = group.Node.Parent?.FindUp<Group>())
            if (group is { Enabled: true, Interactable: false }) return null;
        return from;
    }

    static bool Listens(Node node)
    {
        foreach (var component in node.Components) if (component is T && component.IsActive) return true;
        return false;
    }

    internal void Choose(Node? from)
    {
        _members.Clear();
        Node = Find(from);
        if (Node is null) return;
        foreach (var component in Node.Components) if (component is T member && component.IsActive) _members.Add(member);
    }

    internal void Tell<TArgument>(TArgument argument, Action<T, TArgument> call)
    {
        for (var i = 0; i < _members.Count; i++) Tell(_members[i], argument, call);
    }

    /// <summary>Tells all components that the event has ended, and forgets them.</summary>
    internal void Dismiss<TArgument>(TArgument argument, Action<T, TArgument> call)
    {
        Node = null;
        while (_members.Count > 0) Dismiss(_members.Count - 1, argument, call);
    }

    /// <summary>Tells components that were switched off or destroyed that the event has ended, and forgets them.</summary>
    internal void DismissInactive<TArgument>(TArgument argument, Action<T, TArgument> call)
    {
        for (var i = _members.Count - 1; i >= 0; i--) if (_members[i] is Component { IsActive: false }) Dismiss(i, argument, call);
        if (_members.Count == 0) Node = null;
    }

    void Dismiss<TArgument>(int index, TArgument argument, Action<T, TArgument> call)
    {
        var member = _members[index];
        _members.RemoveAt(index);
        Tell(member, argument, call);
    }

    /// <summary>Calls a component. An exception is logged, and the others still get the event.</summary>
    static void Tell<TArgument>(T member, TArgument argument, Action<T, TArgument> call)
    {
        try
        {
            call(member, argument);
        }
        catch (Exception e)
        {
            Log.Error("Pointer", $"{member}: an answer to the pointer ended with an error.", e);
        }
    }
}
