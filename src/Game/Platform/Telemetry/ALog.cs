namespace Fernwick;

/// Base of all that is sent to the developers: play logs, pages of events, and reports of errors.
public class ALog
{
    /// Path in the cloud. Until the log is written it names only the folder.
    public string remotePath = "";
}
