namespace Fernwick;

/// <summary>Shows the projectiles that the element launches when it dies. The die action takes over their views one by one.</summary>
public sealed class ElementView_Projectile : ElementView
{
    readonly List<Template> _projectileViews = [];

    /// <summary>Parent node of each projectile's view until the launch.</summary>
    readonly List<Node> _projectileParents = [];
    readonly List<ProjectileView> _projectileViewList = [];

    protected override void OnInit()
    {
        foreach (var view in _projectileViewList) view.Destroy();
        _projectileViewList.Clear();
        for (var i = 0; i < Math.Min(_projectileViews.Count, _projectileParents.Count); i++)
        {
            var node = _projectileViews[i].Instantiate(World, _projectileParents[i]);
            if (node.Get<ProjectileView>() is { } view) _projectileViewList.Add(view);
        }
    }

    public ProjectileView? GetProjectileViewAt(int index) => (uint)index < (uint)_projectileViewList.Count ? _projectileViewList[index] : null;

    /// <summary>Called when the projectiles have taken over their views, so that this element doesn't destroy them.</summary>
    public void ClearProjectileViewList() => _projectileViewList.Clear();
}
