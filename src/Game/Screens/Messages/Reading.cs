namespace Fernwick;

/// <summary>Calculates how long a message stays if it disappears by itself.</summary>
public static class Reading
{
    /// <summary>`SecondsToNotice`: time until the player notices a message.
    /// `SecondsPerLetter`: time for each of its letters, for somebody who reads slowly.</summary>
    const float SecondsToNotice = 1.5f, SecondsPerLetter = 0.07f;

    /// <summary>Seconds for each thing in a box: to see what it is, and how many.</summary>
    const float SecondsPerThing = 1;

    /// <summary>First character of the wide scripts, such as Korean and Chinese, in which a character says as much as two letters.</summary>
    const char FirstOfFullWidth = '\u2E80';

    public static float SecondsFor(string message) =>
        SecondsToNotice + message.Sum(static letter => letter < FirstOfFullWidth ? 1 : 2) * SecondsPerLetter;

    public static float SecondsFor(int things) => SecondsToNotice + things * SecondsPerThing;
}
