namespace Fernwick.CloudServer;

/// <summary>Free space of the disks. Files that games send never stop the game:
/// all together take at most half of what the rest leaves free.</summary>
public sealed class DiskSpace
{
    /// <summary>Days after which files are deleted: they are only needed while somebody examines them.</summary>
    const int Days = 90;

    /// <summary>Free bytes on the disk of the database below which only players of an earlier day can save.
    /// Below `Least`, it could neither go on nor start again.</summary>
    const long NearlyFull = 1 << 30, Least = 100 << 20;

    readonly string _folder, _database;
    readonly long _mostBytes;
    long _room, _taken;

    /// <summary>`database`: folder of the database, which may be on another disk than the files.</summary>
    public DiskSpace(string folder, string database, long mostBytes)
    {
        (_folder, _database, _mostBytes) = (folder, database, mostBytes);
        Measure(taken: 0);
    }

    public bool IsNearlyFull => FreeAt(_database) < NearlyFull;

    static long FreeAt(string folder) => new DriveInfo(folder).AvailableFreeSpace;

    void Measure(long taken) => (_taken, _room) = (taken, Math.Min(_mostBytes, (FreeAt(_folder) + taken) / 2));

    /// <summary>Refuses a file if there is no room for it. Something else may have filled the disk since it was measured.</summary>
    public void Take(long bytes)
    {
        if (Interlocked.Add(ref _taken, bytes) <= Math.Min(_room, FreeAt(_folder))) return;
        Interlocked.Add(ref _taken, -bytes);
        throw new Refusal("There is no room for files now.", StatusCodes.Status507InsufficientStorage);
    }

    /// <summary>Called before a record or a document is saved. While the disk is nearly full, only players of an earlier day can save. The less space
    /// there is, the smaller their records must be: so nobody can fill it, and all others go on longest. Games try again later.</summary>
    public void CheckRecord(Sender sender, long bytes)
    {
        const long MostParts = 4096;
        var free = FreeAt(_database);
        if (free < Least || bytes > free / MostParts || !sender.IsOld && free < NearlyFull)
            throw new Refusal("There is no room for new records now.", StatusCodes.Status507InsufficientStorage);
    }

    /// <summary>Deletes old files. If the others take more than half of the room, deletes those of half that age, and so on.</summary>
    public void Tidy()
    {
        var age = TimeSpan.FromDays(Days);
        do
        {
            Measure(SentFiles.ForgetBefore(_folder, DateTime.UtcNow - age));
            age /= 2;
        }
        while (_taken > _room / 2 && age > TimeSpan.Zero);
    }
}
