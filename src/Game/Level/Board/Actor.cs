namespace Fernwick;

/// <summary>Cause of a hit or of a new element: the UID and ID of an element, which itself may be gone by now.
/// UID 0: the cause is no element on the board.</summary>
public readonly record struct Actor(uint UID, int ID);

/// <summary>Origin of an element: its maker, the UID of the hitter whose hits can't kill it, and the move in which power-ups,
/// boosters and missiles can't hit it.</summary>
public readonly record struct Origin(Actor Maker, uint EnemyUID = 0, uint SafeMoveUID = 0);
