namespace Fernwick;

/// How long a message that goes by itself has to stay.
public static class Reading
{
    /// To notice it, and for each letter of it: at the pace of somebody who reads slowly.
    const float SecondsToNotice = 1.5f, SecondsPerLetter = 0.07f;

    /// For each thing in a box: what it is, and how many.
    const float SecondsPerThing = 1;

    /// The first of the signs that say as much as two letters do.
    const char FirstOfFullWidth = '\u2E80';

    public static float SecondsFor(string message) =>
        SecondsToNotice + message.Sum(static letter => letter < FirstOfFullWidth ? 1 : 2) * SecondsPerLetter;

    public static float SecondsFor(int things) => SecondsToNotice + things * SecondsPerThing;
}
