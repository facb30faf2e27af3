namespace Fernwick;

/// <summary>Layers in which the things on a board are drawn, one over another.</summary>
public static class SortingLayers
{
    // `BE`: base elements. `CE`: cover elements.

    public static readonly int BE = Layers.FindSorting("BE");
    public static readonly int BEWithCE = Layers.FindSorting("BE_CE");
    public static readonly int CE = Layers.FindSorting("CE");
    public static readonly int CE2 = Layers.FindSorting("CE2");
    public static readonly int[] CEArray = [CE, CE2];
    public static readonly int MatchAction = Layers.FindSorting("MatchAction");
    public static readonly int BEAction = Layers.FindSorting("BEAction");
    public static readonly int CEAction = Layers.FindSorting("CEAction");
    public static readonly int CE2Action = Layers.FindSorting("CE2Action");
    public static readonly int[] CEActionArray = [CEAction, CE2Action];
    public static readonly int HighlightBE = Layers.FindSorting("Highlight_BE");
    public static readonly int HighlightBEWithCE = Layers.FindSorting("Highlight_BE_CE");
    public static readonly int HighlightCE = Layers.FindSorting("Highlight_CE");
    public static readonly int HighlightCE2 = Layers.FindSorting("Highlight_CE2");
    public static readonly int[] HighlightCEArray = [HighlightCE, HighlightCE2];
}
