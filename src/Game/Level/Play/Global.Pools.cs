namespace Fernwick;

/// <summary>Prepares the pictures, sounds and objects of a level while its board comes in, so that their first use causes no delay.</summary>
public partial class Global
{
    static readonly string[] _effectFolders = ["Effect/BonusTime", "Effect/ElementDie/PowerUp_Color", "Effect/ElementHit", "Effect/Misc",
        "Effect/PrePlayBooster", "Projectile"];

    /// <summary>Beginnings of the names of sounds that all levels need. The sounds of single blockers are not prepared: they would push these sounds
    /// out of the cache, and are only 8 ms late the first time.</summary>
    static readonly string[] _soundsOfLevels =
        ["sfx_booster_random_use2", "sfx_combi_", "sfx_element_goal_complete", "sfx_element_piece_", "sfx_powerup_", "sfx_tutorial_speak"];

    static readonly int[] _powerUpIDs =
    [
        ElementIDs.PowerUpLineHor, ElementIDs.PowerUpLineVer, ElementIDs.PowerUpArea,
        ElementIDs.PowerUpLineLine, ElementIDs.PowerUpAreaLine, ElementIDs.PowerUpAreaArea,
        ElementIDs.PowerUpColorColor,
    ];

    void LoadPool_LevelSpecified(InGameManager level)
    {
        var ids = FindElementIDs(level);
        var resources = World.Resources;
        var pixelsOfCell = World.Screen.Size.Y / (2 * level.CameraManager.Camera_Board.Size);
        World.RunJob(() => MakePixels(resources, ids, pixelsOfCell), static _ => { });
        World.Sounds.Warm([.. resources.List("Sounds/SFX").Select(static path => Path.GetFileName(path))
            .Where(static name => _soundsOfLevels.Any(name.StartsWith))]);
        StartRoutine(ProcessLoadPool_LevelSpecified(level, ids));
    }

    /// <summary>Returns the IDs of the elements on the board, of those that fall onto it, and of the power-ups that the player can make.</summary>
    static HashSet<int> FindElementIDs(InGameManager level)
    {
        var ids = new HashSet<int>(_powerUpIDs);
        foreach (var row in level.LevelData_Property.baseElementSpawnDataList ?? [])
        {
            ids.Add(row.ID);
            if (ElementIDs.IsPieceID(row.ID)) ids.Add(ElementIDs.GetPowerUpID_Color(ElementIDs.PieceIDToColorType(row.ID)));
        }
        foreach (var board in (ReadOnlySpan<InGameLevelSubData_Board>)[level.LevelData_Board, level.LevelData_BoardCover2,
            level.LevelData_Board_Spawn])
        {
            foreach (var cell in board.cellDataList)
            {
                ids.Add(cell.baseElementID);
                ids.Add(cell.coverElementID);
            }
        }
        ids.RemoveWhere(static id => ElementResManager.GetElementResource(id) is null);
        return ids;
    }

    // ---- on another thread

    static int MakePixels(Resources resources, HashSet<int> ids, float pixelsOfCell)
    {
        var paths = _effectFolders.SelectMany(resources.List).ToList();
        foreach (var id in ids) paths.AddRange($"ElementView/view_{id}", $"Effect/ElementDie/die_{id}");
        foreach (var path in paths)
        {
            if (resources.Load<Template>(path) is not { } template) continue;
            foreach (var drawable in template.Model.FindAll<Drawable>())
            {
                // Nodes with a rectangle belong to the UI, whose units are pixels.
                if (drawable.Node.Rect is not null) continue;
                var pixels = pixelsOfCell * SizeOf(drawable.Node);
                if (drawable is Sprite { Picture: { } picture } sprite) picture.Prepare(pixels / sprite.PixelsPerUnit);
                else if (drawable is Band { Picture: { } texture } band) texture.Prepare(pixels * band.Width / texture.Size.Y);
                else if (drawable is Emitter emitter) foreach (var bit in emitter.Pictures) bit.Prepare(pixels * emitter.Size.Y / bit.Size.Y);
            }
        }
        return paths.Count;
    }

    /// <summary>Returns the scale of the node. A scale below 1 counts as 1, because nodes that begin small grow later.</summary>
    static float SizeOf(Node node)
    {
        var size = 1f;
        for (var part = node; part is not null; part = part.Parent) size *= Math.Max(1, part.Scale.Y);
        return size;
    }

    // ---- a few objects in each frame

    static IEnumerator<Wait> ProcessLoadPool_LevelSpecified(InGameManager level, HashSet<int> ids)
    {
        var counts = level.ConstData;
        yield return Wait.For(level.EffectObjManager.ProcessInitPool("Effect/Misc/PowerUpGeneration", counts.objPoolCount_BonusTimeEffect));
        foreach (var id in ids)
        {
            var count = ElementIDs.IsPieceID(id) ? counts.objPoolCount_Piece
                : ElementIDs.IsPowerUpID_Line(id) ? counts.objPoolCount_PowerUp_Line
                : ElementIDs.IsPowerUpID_Area(id) ? counts.objPoolCount_PowerUp_Area
                : ElementIDs.IsPowerUpID(id) ? counts.objPoolCount_PowerUp_Color
                : counts.objPoolCount_Spawn;
            yield return Wait.For(level.ElementDieEffectObjManager.ProcessInitPool(id, count));
            yield return Wait.For(level.ElementObjManager.ProcessInitPool(id, count));
            yield return Wait.For(level.ElementViewObjManager.ProcessInitPool(id, count));
        }
        yield return Wait.For(level.EffectObjManager.ProcessInitPool("Effect/ElementDie/PowerUp_Color/Beam", counts.objPoolCount_Color_Beam));
    }
}
