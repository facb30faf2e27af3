using static SQLitePCL.raw;

namespace Engine;

/// Notices lost writes by a number that is raised before each sync. SQLite alone reads a damaged log up to the damage, and reports nothing.
sealed partial class StoreFile
{
    /// Returns the path of the file that holds the last synced number.
    static string SyncedNumberPath(string path) => path + ".number";

    int _saveNumber;

    /// True if writes are missing that were synced already.
    internal bool LacksEnd { get; private set; }

    /// Finds out whether writes are missing: the file beside the database then has a higher number than the database.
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

    /// Raises the number and returns it. Call this before `Sync`.
    internal int RaiseSaveNumber()
    {
        Run($"PRAGMA user_version = {_saveNumber + 1}");
        return ++_saveNumber;
    }

    /// Notes that writes up to this number are on the disk. Call this after `Sync`.
    internal void NoteSynced(int synced) => File.WriteAllText(SyncedNumberPath(_path), $"{synced}");
}
