namespace Fernwick;

/// Carries what its death will send off: the die action takes these over one by one.
public sealed class ElementView_Projectile : ElementView
{
    readonly List<Template> _projectileViews = [];

    /// Where each of them hangs until then.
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

    /// They belong to their projectiles from now on.
    public void ClearProjectileViewList() => _projectileViewList.Clear();
}
