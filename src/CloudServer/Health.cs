using Npgsql;

namespace Fernwick.CloudServer;

/// <summary>Answers `/alive` for the program that restarts servers, and `/ready` for the load balancer. Has a database connection of its own, so that
/// a server that is only busy still counts as ready.</summary>
public sealed class Health(NpgsqlConnectionStringBuilder database) : IAsyncDisposable
{
    static readonly TimeSpan _kept = TimeSpan.FromSeconds(1);

    readonly NpgsqlDataSource _database = NpgsqlDataSource.Create(new NpgsqlConnectionStringBuilder(database.ConnectionString)
    {
        MaxPoolSize = 1, Timeout = 3, CommandTimeout = 3,
    });
    readonly Lock _access = new();
    (long At, Task<bool> Answer) _last = (long.MinValue / 2, Task.FromResult(false));

    public ValueTask DisposeAsync() => _database.DisposeAsync();

    public void Map(IEndpointRouteBuilder everybody)
    {
        everybody.MapGet("/alive", () => Results.Ok());
        everybody.MapGet("/ready", async () => await CanAnswer() ? Results.Ok() : Results.StatusCode(StatusCodes.Status503ServiceUnavailable));
    }

    /// <summary>Returns the last answer again for a moment, so that frequent requests cost nothing.</summary>
    Task<bool> CanAnswer()
    {
        lock (_access)
        {
            if (Environment.TickCount64 - _last.At > _kept.TotalMilliseconds && _last.Answer.IsCompleted) _last = (Environment.TickCount64, Ask());
            return _last.Answer;
        }
    }

    async Task<bool> Ask()
    {
        try
        {
            await using var question = _database.CreateCommand("select 1");
            return await question.ExecuteScalarAsync() is 1;
        }
        catch (NpgsqlException)
        {
            _database.Clear();
            return false;
        }
    }
}
