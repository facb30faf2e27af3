namespace Engine;

/// <summary>The nodes and components of one copy of a template, by their indexes in its plan.
/// Errors are logged, or collected in `Faults` if that is set.</summary>
readonly record struct TemplateCopy(Node?[] Nodes, Component?[] Components, List<Fault>? Faults = null)
{
    internal void Report(Place place, string message, Exception e)
    {
        if (Faults is null) Log.Error("Template", $"{place}: {message}.", e);
        else Faults.Add(new(place, $"{message}: {e.Message}"));
    }
}
