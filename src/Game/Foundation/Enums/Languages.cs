namespace Fernwick;

/// <summary>The languages that the texts can exist in.</summary>
public enum LanguageID
{
    None = 0, Korean = 1, English = 2, German = 3, Japanese = 4, French = 5, Portuguese = 6, Spanish = 7, Italian = 8,
}
