namespace Fernwick;

/// An element that hits or makes others, by its number on the board and its kind: it may
/// be gone by now. Without a number, nobody on the board did it.
public readonly record struct Actor(uint UID, int ID);

/// Who made an element, whose hits it ignores therefore, and in which move no power-up and no missile reaches it.
public readonly record struct Origin(Actor Maker, uint EnemyUID = 0, uint SafeMoveUID = 0);
