namespace Fernwick;

/// <summary>A page with nothing on it but popups.</summary>
public sealed class UIEmpty : APage
{
    public override PageID PageID => PageID.Empty;
}
