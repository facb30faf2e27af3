using System.Diagnostics.CodeAnalysis;

namespace Fernwick;

/// <summary>A plain object of which a world has one. `I` returns the last one that was created.</summary>
public abstract class Singleton<T> where T : Singleton<T>
{
    /// <summary>Null until an object was created, although the type says otherwise. Code that may run earlier asks "I is null".</summary>
    [AllowNull] public static T I { get => World.Current.Find<T>()!; set => World.Current.Set(value); }

    protected Singleton() => I = (T)this;
}
