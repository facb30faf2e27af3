namespace Fernwick;

/// <summary>Passes events on, so that sender and listeners needn't know each other. An event is identified by the type of its value, or by a key with
/// up to three values. Listeners are called in the order in which they were added.</summary>
public sealed class EventManager : Singleton<EventManager>
{
    /// <summary>Listeners by the type of the event's value, or by the key.</summary>
    readonly Dictionary<object, Delegate> _listeners = [];

    // ---- by type

    public void Register<T>(Action<T> callback) => Add(typeof(T), callback);
    public void Deregister<T>(Action<T> callback) => Remove(typeof(T), callback);
    public void CallEvent<T>(T param) => Find<Action<T>>(typeof(T))?.Invoke(param);

    // ---- by key: calls throw if the types of their values differ from those of the listeners

    public void RegisterByStringKey<TCallback>(string key, TCallback callback) where TCallback : Delegate => Add(key, callback);
    public void DeregisterByStringKey<TCallback>(string key, TCallback callback) where TCallback : Delegate => Remove(key, callback);

    public void CallEventByStringKey(string key) => Find<Action>(key)?.Invoke();
    public void CallEventByStringKey<T>(string key, T param) => Find<Action<T>>(key)?.Invoke(param);
    public void CallEventByStringKey<T1, T2>(string key, T1 param1, T2 param2) => Find<Action<T1, T2>>(key)?.Invoke(param1, param2);

    public void CallEventByStringKey<T1, T2, T3>(string key, T1 param1, T2 param2, T3 param3) =>
        Find<Action<T1, T2, T3>>(key)?.Invoke(param1, param2, param3);

    void Add(object key, Delegate callback) => _listeners[key] = Delegate.Combine(_listeners.GetValueOrDefault(key), callback);

    /// <summary>Removes the callback. If it was added several times, removes the last one.</summary>
    void Remove(object key, Delegate callback)
    {
        if (!_listeners.TryGetValue(key, out var known) || known.GetType() != callback.GetType()) return;
        if (Delegate.Remove(known, callback) is { } left) _listeners[key] = left;
        else _listeners.Remove(key);
    }

    TCallback? Find<TCallback>(object key) where TCallback : Delegate => (TCallback?)_listeners.GetValueOrDefault(key);
}

/// <summary>Events that are identified by their type.</summary>
public static class EventParam
{
    /// <summary>Sent when a command of the console has run.</summary>
    public readonly record struct CheatExecuted(string cheatID, string executedCheat);

    /// <summary>Sent when the last piece of an island's picture lies in its place.</summary>
    public readonly record struct PuzzleCompleted(int puzzleID);
}
