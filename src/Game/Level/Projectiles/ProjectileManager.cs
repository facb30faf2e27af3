namespace Fernwick;

/// <summary>The projectiles in flight.</summary>
public sealed class ProjectileManager
{
    readonly Dictionary<uint, AProjectile> _projectileDic = [];
    uint _nextUID = 1;

    public int GetProjectileCount() => _projectileDic.Count;

    public void AddProjectile(AProjectile projectile)
    {
        if (_projectileDic.TryGetValue(_nextUID, out var other))
        {
            Log.Error("Board", $"Already added Projectile. UID : {_nextUID}, ElementUID : {other.Sender.UID}, ElementID : {other.Sender.ID}");
            return;
        }
        projectile.SetOut(_nextUID);
        _projectileDic[_nextUID++] = projectile;
    }

    public void RemoveProjectile(uint uid)
    {
        if (_projectileDic.Remove(uid, out var projectile)) projectile.Land();
        else Log.Error("Board", $"Not found Projectile. UID : {uid}");
    }

    /// <summary>Destroys the projectiles in flight. Missiles that have hit are not in the list any more,
    /// even if their trail is still fading.</summary>
    public void Reset()
    {
        foreach (var projectile in _projectileDic.Values.ToArray()) if (!projectile.IsDestroyed) projectile.Destroy();
        if (_projectileDic.Count > 0) Log.Error("Board", $"Failed to clear projectiles. Remain count : {_projectileDic.Count}");
        _projectileDic.Clear();
    }
}
