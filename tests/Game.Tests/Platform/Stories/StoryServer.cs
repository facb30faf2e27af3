using Fernwick;

namespace Game.Tests;

/// <summary>Keeps records like the real server. Loses its last half second now and then, or all since its last backup.</summary>
sealed class StoryServer(Story story)
{
    public sealed record Row(string Stamp, int Life, Fields? Record)
    {
        public static readonly Row Empty = new("", 0, null);
    }

    readonly List<Dictionary<string, Row>> _unsure = [];
    readonly HashSet<string> _ended = [];

    public Dictionary<string, Row> Rows { get; private set; } = [];

    public Row Find(string account) => Rows.GetValueOrDefault(account) ?? Row.Empty;

    void Write(string account, Row row, bool isSure)
    {
        _unsure.Add(new(Rows));
        Rows[account] = row;
        if (isSure) _unsure.Clear();
    }

    public void Crash()
    {
        if (_unsure.Count > 0) Rows = _unsure[story.Random.Next(_unsure.Count)];
        _unsure.Clear();
    }

    public void ReachDisk() => _unsure.Clear();

    Dictionary<string, Row> _backup = [];

    /// <summary>Accounts for which a computer may keep newer progress until the next sign-in:
    /// a backup was restored, or another computer wrote the record during a sign-out.</summary>
    public HashSet<string> Behind { get; } = [];

    public void BackUp() => _backup = new(Rows);

    public void Restore()
    {
        Behind.UnionWith(Rows.Keys);
        Rows = new(_backup);
        _unsure.Clear();
        story.ReviveAll();
    }

    /// <summary>A pass is the account's name and a number.</summary>
    public SignedIn SignIn(string account)
    {
        var row = Find(account);
        return new(account, $"{account}/{story.NewID()}", new(row.Life, row.Stamp, row.Record) { Gifts = story.GiftsOf(account, row.Life) });
    }

    public AccountState Answer(AccountQuestion asked)
    {
        var account = asked.Pass.Split('/')[0];
        var row = Find(account);
        if (asked.Deed == AccountDeed.End) _ended.Add(asked.Pass);
        if (_ended.Contains(asked.Pass)) return new(0, "", null) { IsRefused = true };
        var isWritten = asked.Record is not null && asked.Life >= row.Life && asked.Stamp == row.Stamp;
        if (asked is { Record: not null, IsSure: true } && !isWritten) Behind.Add(account);
        // A restored backup has brought back a game that was deleted since.
        var isOutlived = asked.Life > row.Life;
        if (asked.Deed == AccountDeed.Delete && asked.Life >= row.Life)
        {
            story.Delete(row.Record);
            Write(account, new(NewStamp(), asked.Life + 1, null), true);
        }
        else if (isWritten)
        {
            if (isOutlived) story.Delete(row.Record);
            else story.CheckChange(account, Story.Read(row.Record), Story.Read(asked.Record));
            Write(account, new(NewStamp(), asked.Life, asked.Record), asked.IsSure);
        }
        row = Find(account);
        var isKnown = isWritten || row.Stamp == asked.Stamp;
        return new(row.Life, row.Stamp, isKnown ? null : row.Record)
        {
            IsKnown = isKnown, IsSure = isWritten && asked.IsSure, Gifts = story.GiftsOf(account, row.Life),
        };
    }

    string NewStamp() => $"{story.NewID()}";
}
