namespace Fernwick;

/// <summary>Reasons why no new elements may appear.</summary>
public enum SpawnLockID { None = 0, FirstLock = 1, BEDA_PowerUp_Color = 2, AutoPlay = 3, Generate = 4 }
