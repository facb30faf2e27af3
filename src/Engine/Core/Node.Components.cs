using System.Runtime.InteropServices;

namespace Engine;

public sealed partial class Node
{
    readonly List<Component> _components = [];

    public ReadOnlySpan<Component> Components => CollectionsMarshal.AsSpan(_components);

    public T Add<T>() where T : Component, new() => Add(new T());

    /// <summary>Calls `OnCreate` before it returns, so set the fields that this hook reads before you add the component.</summary>
    public T Add<T>(T component) where T : Component
    {
        Attach(component);
        if (!IsAwakeInTree) return component;
        component.Create();
        component.Refresh();
        return component;
    }

    bool IsAwakeInTree => _isAwake && (Parent?.IsAwakeInTree ?? true);

    /// <summary>Adds the component without calling a hook: `Wake` does that once the whole tree is built.</summary>
    internal void Attach(Component component)
    {
        component.Node = this;
        _components.Add(component);
        World.TreeChanged();
    }

    internal void Remove(Component component)
    {
        _components.Remove(component);
        World.TreeChanged();
    }

    /// <summary>Returns the first component of this kind on this node itself, or null.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in Components) if (component is T found) return found;
        return null;
    }

    public T Require<T>() where T : class => Get<T>() ?? throw new InvalidOperationException($"'{Path}' has no {typeof(T).Name}.");

    /// <summary>Returns the first component of this kind on this node or below, in tree order, or null.</summary>
    public T? Find<T>(bool inactiveToo = true) where T : class
    {
        if (!inactiveToo && !IsActive) return null;
        if (Get<T>() is { } own) return own;
        foreach (var child in Children) if (child.Find<T>(inactiveToo) is { } found) return found;
        return null;
    }

    /// <summary>Returns all components of this kind on this node and below, in tree order.</summary>
    public List<T> FindAll<T>(bool inactiveToo = true) where T : class
    {
        var found = new List<T>();
        FindAll(found, inactiveToo);
        return found;
    }

    public void FindAll<T>(List<T> found, bool inactiveToo = true) where T : class
    {
        if (!inactiveToo && !IsActive) return;
        foreach (var component in Components) if (component is T match) found.Add(match);
        foreach (var child in Children) child.FindAll(found, inactiveToo);
    }

    /// <summary>Returns the nearest component of this kind on this node or above, or null.</summary>
    public T? FindUp<T>() where T : class
    {
        for (var node = this; node is not null; node = node.Parent) if (node.Get<T>() is { } found) return found;
        return null;
    }
}
