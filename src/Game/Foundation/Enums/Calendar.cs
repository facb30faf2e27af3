namespace Fernwick;

public enum TimeType { None = 0, Utc = 1, Local = 2 }

/// <summary>Sunday first, numbered from 1.</summary>
public enum DayType { None = 0, Sunday = 1, Monday = 2, Tuesday = 3, Wednesday = 4, Thursday = 5, Friday = 6, Saturday = 7 }

public enum SeasonType { None = 0, Spring = 1, Summer = 2, Halloween = 3, Christmas = 4 }
