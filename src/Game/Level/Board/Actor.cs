namespace Fernwick;

/// The cause of a hit or of a new element, by UID and kind, since the element itself may be gone by now. UID 0: no element on the board did it.
public readonly record struct Actor(uint UID, int ID);

/// The origin of an element: its maker, the UID of the hitter that it is immune to, and the move in which power-ups, boosters and missiles can't
/// hit it.
public readonly record struct Origin(Actor Maker, uint EnemyUID = 0, uint SafeMoveUID = 0);
