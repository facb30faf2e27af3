using System.Diagnostics.CodeAnalysis;

namespace Fernwick;

/// <summary>A component of which a world has one. `I` returns the last one that was created.</summary>
public abstract class SingletonComponent<T> : Component where T : SingletonComponent<T>
{
    /// <summary>Null before a component was created and after it was destroyed, although the type says otherwise.
    /// Code that may run then asks "I is null".</summary>
    [AllowNull] public static T I { get => World.Current.Find<T>()!; set => World.Current.Set(value); }

    protected override void OnCreate() => World.Set((T)this);

    protected override void OnDestroy()
    {
        if (World.Find<T>() == this) World.Set<T>(null);
    }
}
