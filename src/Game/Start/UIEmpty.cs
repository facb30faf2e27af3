namespace Fernwick;

/// A page with nothing on it but popups.
public sealed class UIEmpty : APage
{
    public override PageID PageID => PageID.Empty;
}
