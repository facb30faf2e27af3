namespace Fernwick;

/// <summary>Shows the element that all levels of a carnival wagon have in common.</summary>
public sealed class CarnivalThemeIcon : Component
{
    protected override void OnEnable()
    {
        if (Node.FindUp<UIGrandCarnivalStageListUnit>() is { Theme: not 0 and var theme })
            Node.Require<Image>().Picture = ElementResManager.GetElementResource(theme)?.GetFlyingGoalIcon();
    }
}
