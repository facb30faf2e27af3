using static SQLitePCL.raw;

namespace Engine;

/// <summary>Notices lost writes by a number that is raised before each sync.
/// SQLite alone reads a damaged log up to the damage, and reports nothing.</summary>
sealed partial class StoreFile
{
    /// <summary>Returns the path of the file that holds the last synced number.</summary>
    static string SyncedNumberPath(string path) => path + ".number";

    int _saveNumber;

    /// <summary>True if writes are missing that were synced already.</summary>
    internal bool LacksEnd { get; private set; }

    /// <summary>Finds out whether writes are missing: the file beside the database then has a higher number than the database.</summary>
    void CompareNumbers()
    {
        using (var version = Prepare("PRAGMA user_version"))
        {
            Step(version);
            _saveNumber = sqlite3_column_int(version, 0);
        }
        if (ReadSyncedNumber() is var seen && seen <= _saveNumber) return;
        (LacksEnd, _saveNumber) = (true, seen);
    }

    int ReadSyncedNumber()
    {
        try
        {
            return int.TryParse(File.ReadAllText(SyncedNumberPath(_path)), out var seen) ? seen : 0;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return 0;
        }
    }

    /// <summary>Raises the number and returns it. Call this before `Sync`.</summary>
    internal int RaiseSaveNumber()
    {
        Run($"PRAGMA user_version = {_saveNumber + 1}");
        return ++_saveNumber;
    }

    /// <summary>Notes that writes up to this number are on the disk. Call this after `Sync`.</summary>
    internal void NoteSynced(int synced) => File.WriteAllText(SyncedNumberPath(_path), $"{synced}");
}
