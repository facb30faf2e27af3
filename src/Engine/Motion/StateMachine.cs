namespace Engine;

/// The states that a tree of nodes can be in, each with its clip, and what leads from one to another.
public sealed class StateMachine
{
    /// The first state of each layer is where the layer begins.
    public List<State> States { get; init; } = [];

    /// The first one that applies is taken.
    public List<Transition> Transitions { get; init; } = [];

    internal State? Find(string name)
    {
        foreach (var state in States) if (state.Name == name) return state;
        return null;
    }

    public sealed class State
    {
        /// Also a trigger that leads here from any state of its layer, unless a transition uses it.
        public string Name { get; init; } = "";
        public Clip? Clip { get; init; }
        public float Speed { get; init; } = 1;

        /// Higher layers play at the same time and win where both move the same.
        public int Layer { get; init; }

        /// Where it goes when its clip has ended.
        public string Next { get; init; } = "";
    }

    public sealed class Transition
    {
        /// Any state of the layer if none is named.
        public string From { get; init; } = "";
        public string To { get; init; } = "";

        public string Trigger { get; init; } = "";

        /// Flags that must be set and must not be set.
        public string If { get; init; } = "";
        public string Unless { get; init; } = "";

        /// The part of the clip that must have been played, 1 for all of it.
        public float ExitTime { get; init; }
    }
}
