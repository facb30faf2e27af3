namespace Fernwick;

/// Something for those who make the game: a play log, a page of events, a report of errors.
public class ALog
{
    /// Where the cloud keeps it: a folder until the log is written, then the file.
    public string remotePath = "";
}
