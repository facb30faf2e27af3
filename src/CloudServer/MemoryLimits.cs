namespace Fernwick.CloudServer;

/// Limits how much of the server's memory each player and each address can take by requests that are not complete and answers that are not read.
public sealed class MemoryLimits
{
    const int MostOfPlayer = 8 << 20, MostOfAddress = 64 << 20;

    readonly Dictionary<string, int> _taken = [];

    /// Counts these bytes until the result is disposed. Refuses the request if there are too many.
    public IDisposable Take(string player, string address, int bytes)
    {
        lock (_taken)
        {
            if (_taken.GetValueOrDefault(player) + bytes > MostOfPlayer || _taken.GetValueOrDefault(address) + bytes > MostOfAddress)
                throw Limits.Refusal;
            Add(bytes);
        }
        return new Share(() =>
        {
            lock (_taken) Add(-bytes);
        });

        void Add(int bytes)
        {
            foreach (var name in (string[])[player, address])
                if ((_taken[name] = _taken.GetValueOrDefault(name) + bytes) == 0) _taken.Remove(name);
        }
    }

    sealed class Share(Action giveBack) : IDisposable
    {
        public void Dispose() => giveBack();
    }
}
