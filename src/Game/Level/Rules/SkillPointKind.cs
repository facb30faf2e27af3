namespace Fernwick;

/// Those of one power-up, those that only gather in another one, and those of a combination.
public enum SkillPointKind { Single, Surplus, Combination }
