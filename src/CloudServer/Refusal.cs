namespace Fernwick.CloudServer;

/// <summary>Thrown if something is wrong with a request. Its sender is told the reason.</summary>
public sealed class Refusal(string reason, int status = StatusCodes.Status400BadRequest) : Exception(reason)
{
    public static Refusal TooMuch => new("Too much at once: ask again in a moment.", StatusCodes.Status429TooManyRequests);

    public int Status => status;
}
