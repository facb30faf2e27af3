namespace Engine;

/// <summary>The states that a tree of nodes can be in, each with its clip. The machine starts in the first state.</summary>
public sealed class StateMachine
{
    public List<State> States { get; init; } = [];

    internal State? Find(string name)
    {
        foreach (var state in States) if (state.Name == name) return state;
        return null;
    }

    public sealed class State
    {
        public string Name { get; init; } = "";
        public Clip? Clip { get; init; }

        /// <summary>The state that follows when the clip has ended; empty if none does.</summary>
        public string Next { get; init; } = "";
    }
}
