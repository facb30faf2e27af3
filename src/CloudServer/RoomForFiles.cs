namespace Fernwick.CloudServer;

/// Room on the disk for the files that games send. They never stop the game: all together take at most as much as is left free.
public sealed class RoomForFiles(string folder, long mostBytes)
{
    /// Days after which files are deleted: they are only needed while somebody examines them.
    const int Days = 90;

    long _taken;

    long Most => Math.Min(mostBytes, new DriveInfo(folder).AvailableFreeSpace);

    /// Refuses a file if there is no room for it.
    public void Take(long bytes)
    {
        if (Volatile.Read(ref _taken) + bytes > Most) throw new Refusal("There is no room for files now.", StatusCodes.Status507InsufficientStorage);
        Interlocked.Add(ref _taken, bytes);
    }

    /// Deletes old files. If the others take more than half of the room, deletes those of half that age, and so on.
    public void Tidy()
    {
        var age = TimeSpan.FromDays(Days);
        do
        {
            Volatile.Write(ref _taken, SentFiles.ForgetBefore(folder, DateTime.UtcNow - age));
            age /= 2;
        }
        while (_taken > Most / 2 && age > TimeSpan.Zero);
    }
}
