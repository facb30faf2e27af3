namespace Fernwick;

/// What the levels of a carnival wagon have in common, as their goals show it.
public sealed class CarnivalThemeIcon : Component
{
    protected override void OnEnable()
    {
        if (Node.FindUp<UIGrandCarnivalStageListUnit>() is { Theme: not 0 and var theme })
            Node.Require<Image>().Picture = ElementResManager.GetElementResource(theme)?.GetFlyingGoalIcon();
    }
}
