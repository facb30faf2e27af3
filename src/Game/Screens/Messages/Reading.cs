namespace Fernwick;

/// Calculates how long a message stays if it disappears by itself.
public static class Reading
{
    /// `SecondsToNotice`: time until the player notices a message. `SecondsPerLetter`: time for each of its letters, for somebody who reads slowly.
    const float SecondsToNotice = 1.5f, SecondsPerLetter = 0.07f;

    /// Seconds for each thing in a box: to see what it is, and how many.
    const float SecondsPerThing = 1;

    /// First character of the wide scripts, such as Korean and Chinese, in which a character says as much as two letters.
    const char FirstOfFullWidth = '\u2E80';

    public static float SecondsFor(string message) =>
        SecondsToNotice + message.Sum(static letter => letter < FirstOfFullWidth ? 1 : 2) * SecondsPerLetter;

    public static float SecondsFor(int things) => SecondsToNotice + things * SecondsPerThing;
}
