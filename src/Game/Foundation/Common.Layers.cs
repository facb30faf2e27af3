namespace Fernwick;

public static partial class Common
{
    public static readonly int LAYER_DEFAULT = Layers.Find("Default");
    public static readonly int LAYER_OVERUI = Layers.Find("OverUI");

    // BE: base elements, CE: cover elements.

    public static readonly int SORTINGLAYER_BE = Layers.FindSorting("BE");
    public static readonly int SORTINGLAYER_BE_CE = Layers.FindSorting("BE_CE");
    public static readonly int SORTINGLAYER_CE = Layers.FindSorting("CE");
    public static readonly int SORTINGLAYER_CE2 = Layers.FindSorting("CE2");
    public static readonly int[] SORTINGLAYER_CE_ARRAY = [SORTINGLAYER_CE, SORTINGLAYER_CE2];
    public static readonly int SORTINGLAYER_MATCHACTION = Layers.FindSorting("MatchAction");
    public static readonly int SORTINGLAYER_BEACTION = Layers.FindSorting("BEAction");
    public static readonly int SORTINGLAYER_CEACTION = Layers.FindSorting("CEAction");
    public static readonly int SORTINGLAYER_CE2ACTION = Layers.FindSorting("CE2Action");
    public static readonly int[] SORTINGLAYER_CEACTION_ARRAY = [SORTINGLAYER_CEACTION, SORTINGLAYER_CE2ACTION];
    public static readonly int SORTINGLAYER_HIGHLIGHT_BE = Layers.FindSorting("Highlight_BE");
    public static readonly int SORTINGLAYER_HIGHLIGHT_BE_CE = Layers.FindSorting("Highlight_BE_CE");
    public static readonly int SORTINGLAYER_HIGHLIGHT_CE = Layers.FindSorting("Highlight_CE");
    public static readonly int SORTINGLAYER_HIGHLIGHT_CE2 = Layers.FindSorting("Highlight_CE2");
    public static readonly int[] SORTINGLAYER_HIGHLIGHT_CE_ARRAY = [SORTINGLAYER_HIGHLIGHT_CE, SORTINGLAYER_HIGHLIGHT_CE2];
}
