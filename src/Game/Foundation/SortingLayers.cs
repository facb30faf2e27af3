namespace Fernwick;

/// Layers in which the things on a board are drawn, one over another.
public static class SortingLayers
{
    // BE: base elements, CE: cover elements.

    public static readonly int BE = Layers.FindSorting("BE");
    public static readonly int BE_CE = Layers.FindSorting("BE_CE");
    public static readonly int CE = Layers.FindSorting("CE");
    public static readonly int CE2 = Layers.FindSorting("CE2");
    public static readonly int[] CE_ARRAY = [CE, CE2];
    public static readonly int MATCHACTION = Layers.FindSorting("MatchAction");
    public static readonly int BEACTION = Layers.FindSorting("BEAction");
    public static readonly int CEACTION = Layers.FindSorting("CEAction");
    public static readonly int CE2ACTION = Layers.FindSorting("CE2Action");
    public static readonly int[] CEACTION_ARRAY = [CEACTION, CE2ACTION];
    public static readonly int HIGHLIGHT_BE = Layers.FindSorting("Highlight_BE");
    public static readonly int HIGHLIGHT_BE_CE = Layers.FindSorting("Highlight_BE_CE");
    public static readonly int HIGHLIGHT_CE = Layers.FindSorting("Highlight_CE");
    public static readonly int HIGHLIGHT_CE2 = Layers.FindSorting("Highlight_CE2");
    public static readonly int[] HIGHLIGHT_CE_ARRAY = [HIGHLIGHT_CE, HIGHLIGHT_CE2];
}
