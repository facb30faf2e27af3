namespace Fernwick;

/// <summary>Points of a single power-up, points that fly into a combination only for show, and points of a combination.</summary>
public enum SkillPointKind { Single, Surplus, Combination }
