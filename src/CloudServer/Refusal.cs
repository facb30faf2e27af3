namespace Fernwick.CloudServer;

/// What a request is to blame for, in words for whoever sent it.
public sealed class Refusal(string reason, int status = StatusCodes.Status400BadRequest) : Exception(reason)
{
    public int Status => status;
}
