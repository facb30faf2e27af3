namespace Fernwick;

/// The rules of every level.
public sealed class InGameLogicMain : AInGameLogic;
