namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// Shares nothing with this record. What is absent stays absent.
    public PlayerRecord Clone() => CloudForm.Copy(this);
}
