namespace Fernwick;

/// <summary>A hay bale. Its looks alternate like the squares of a chessboard, with other looks for cells that have no cell above them. Hay bales sway
/// when an element falls below them.</summary>
public sealed class ElementView_Hay : ElementView
{
    const string AnimNameIdle = "hay_idle", AnimNameWave = "hay_wave", AnimNameSetElement = "hay_generate";

    /// <summary>The four looks. `_coord1` and `_coord2` alternate like the squares of a chessboard. `top`: for cells with no cell above them. Each
    /// look has an object for each stage.</summary>
    readonly Node _coord1_non_top = null!, _coord1_top = null!, _coord2_non_top = null!, _coord2_top = null!;
    readonly ClipPlayer _animation = null!;

    public override void InitCoord(Coord coord)
    {
        var isTop = World.Find<InGameManager>()?.Board.GetCell(coord.Up()) is null;
        var isEven = (coord.x + coord.y) % 2 == 0;
        _coord1_top.Active = isEven && isTop;
        _coord1_non_top.Active = isEven && !isTop;
        _coord2_top.Active = !isEven && isTop;
        _coord2_non_top.Active = !isEven && !isTop;
    }

    /// <summary>Shows the objects of a stage. `_stageObjects` holds all stages of the first look, then all stages of the second, and so on.</summary>
    protected override void ShowStage(int stage)
    {
        var stages = _stageObjects.Count / 4;
        for (var i = 0; i < _stageObjects.Count; i++) _stageObjects[i].Active = i % stages + 1 == stage;
    }

    public override bool PlayAnim_Idle() => Play(AnimNameIdle);
    public override void PlaySetElementAnim(int stage) => Play(AnimNameSetElement);

    public override void OnBEFallingUnderCE()
    {
        if (!_animation.IsPlayingClip(AnimNameSetElement)) Play(AnimNameWave);
    }

    bool Play(string clip)
    {
        if (!_animation.IsActive) return false;
        _animation.Play(clip);
        return true;
    }
}
