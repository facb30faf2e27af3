namespace Fernwick;

/// A goal that an element brings in, alone or for its group, and how it flies to its counter.
public readonly record struct ObtainedGoal(AElement Element, int ID, int GroupID, Flight Flight);
