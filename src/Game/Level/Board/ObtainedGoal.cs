namespace Fernwick;

/// <summary>A goal that an element has brought: its ID, the ID of its group goal, and how its icon flies to the counter.</summary>
public readonly record struct ObtainedGoal(AElement Element, int ID, int GroupID, Flight Flight);
