namespace Fernwick.CloudServer;

/// <summary>The sender of a request: a computer, and the account that is signed in there.</summary>
public sealed record Player(string Computer, AccountPass? Account = null)
{
    /// <summary>Time of the computer's first pass. Passes of older servers don't have it: it is long ago then.</summary>
    public DateTime Since { get; init; } = DateTime.UtcNow;

    /// <summary>ID that owns the documents of this player.</summary>
    public string Owner => Account?.Account ?? Computer;

    /// <summary>Called by ASP.NET for each request handler that has a `Player` parameter.</summary>
    public static ValueTask<Player?> BindAsync(HttpContext context) => new(context.Features.Get<Player>());
}
