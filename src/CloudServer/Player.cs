namespace Fernwick.CloudServer;

/// The sender of a request: a computer, and the account that is signed in there.
public sealed record Player(string Computer, AccountPass? Account = null)
{
    /// Time of the computer's first pass. Passes of older servers don't have it: it is long ago then.
    public DateTime Since { get; init; } = DateTime.UtcNow;

    /// ID that owns the documents of this player.
    public string Owner => Account?.Account ?? Computer;

    /// Called by ASP.NET for each request handler that has a `Player` parameter.
    public static ValueTask<Player?> BindAsync(HttpContext context) => new(context.Features.Get<Player>());
}
