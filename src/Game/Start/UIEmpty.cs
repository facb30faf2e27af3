namespace Fernwick;

/// Only carries popups.
public sealed class UIEmpty : APage
{
    public override PageID PageID => PageID.Empty;
}
