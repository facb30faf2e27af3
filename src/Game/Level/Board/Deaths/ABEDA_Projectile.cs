namespace Fernwick;

/// <summary>Launches projectiles one after another.</summary>
public abstract class ABEDA_Projectile : AElementDieAction
{
    const float LaunchTerm = 0.1f, UnlockDelay = 0.5f;

    readonly List<Template> _projectiles = [];

    protected abstract void RunProjectile(AProjectile projectile);

    protected override IEnumerator<Wait> OnProcessRun()
    {
        Locks.Add(Board.GetCell(Element.Coord, true), BoardCellLockID.BEDA_Projectile);
        var view = Element.View as ElementView_Projectile;
        for (var i = 0; i < _projectiles.Count; i++)
        {
            yield return Rules.Pause(LaunchTerm);
            Launch(_projectiles[i], view?.GetProjectileViewAt(i));
        }
        view?.ClearProjectileViewList();
        yield return Rules.Pause(UnlockDelay);
    }

    void Launch(Template template, ProjectileView? view)
    {
        var node = template.Instantiate(World, Manager.ProjectileParent);
        if (node.Get<AProjectile>() is not { } projectile)
        {
            Log.Error("Board", $"{template.Path} is no projectile.");
            node.Destroy();
            return;
        }
        projectile.Init(Self);
        node.WorldPosition = view?.Node.WorldPosition ?? Board.GetWorldPos(Element.Coord);
        projectile.SetView(view);
        Manager.ProjectileManager.AddProjectile(projectile);
        RunProjectile(projectile);
    }
}

/// <summary>Launches projectiles that take no parameter, because they choose their targets themselves.</summary>
public sealed class BEDA_Projectile_NonParam : ABEDA_Projectile
{
    protected override void RunProjectile(AProjectile projectile) => projectile.Run(null);
}
