namespace Fernwick;

/// <summary>Base of all that is sent to the developers: play logs, pages of events, and reports of errors.</summary>
public class ALog
{
    /// <summary>Path in the cloud. Until the log is written it names only the folder.</summary>
    public string remotePath = "";
}
