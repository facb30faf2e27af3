namespace Fernwick;

/// The host says one sentence. He leaves the half of the screen to which the finger points, and covers nothing that is lit if he can.
public abstract class AShowTextBox : ATreeTask
{
    /// Between these heights, as parts of the screen, lies what each box covers. A hand reaches down from what it points at.
    const float LowerPart = 0.52f, LowerBoxBegins = 0.14f, LowerBoxEnds = 0.44f, UpperBoxBegins = 0.68f, UpperBoxEnds = 0.82f;

    SharedText? _path = null;
    SharedText _contentsID = null!;

    /// Something at whose height the box stands, instead of its own.
    SharedTaggedTransform? _pivotTransform = null;
    SharedVector _offset = new(default);

    bool IsLowerHalfNeeded => IsFingerBetween(0, LowerPart)
        || IsLitBetween(LowerBoxBegins, LowerBoxEnds)
        && !IsFingerBetween(UpperBoxBegins, UpperBoxEnds) && !IsLitBetween(UpperBoxBegins, UpperBoxEnds);

    bool IsFingerBetween(float low, float high) =>
        World.FindTag(TutorialTags.FINGER) is { } finger && IsBetween(low, high, finger.WorldPosition.Y);

    bool IsLitBetween(float low, float high)
    {
        if (PageManager.I.GetCurrPageData() is not { PageID: PageID.InGame }) return false;
        var level = World.Get<InGameManager>();
        return level.Board.CellsInView.Exists(cell =>
            (cell.BaseElement?.View?.Node.Layer == RenderLayers.OVERUI || cell.CoverElement?.View?.Node.Layer == RenderLayers.OVERUI)
            && IsBetween(low, high, level.CameraManager.Camera_Board.ToScreen(level.Board.GetWorldPos(cell.Coord)).Y));
    }

    bool IsBetween(float low, float high, float y) => y >= low * World.Screen.Size.Y && y < high * World.Screen.Size.Y;

    protected Node ShowBox(string kind)
    {
        Tree.GiveBack(TutorialTags.TEXTBOX);
        var path = _path?.Get(Tree) ?? "";
        if (path == "") path = $"Tutorial/Parts/Reserved/{(IsLowerHalfNeeded ? "Upper" : "Default")}{kind}";
        var box = TutorialParent.Show(path);
        if (_pivotTransform?.GetTransform(Tree) is { } pivot) box.WorldPosition = box.WorldPosition with { Y = pivot.WorldPosition.Y };
        box.Position += _offset.Get(Tree);
        box.Find<UITextBox>()!.SetInfo(StringDataManager.I.GetString(_contentsID.Get(Tree)));
        World.Sounds.Play("sfx_tutorial_speak");
        Tree.Note(TutorialTags.TEXTBOX, box.Destroy);
        return box;
    }
}

/// Until it is hidden or the lesson ends.
public sealed class ShowTextBox : AShowTextBox
{
    protected override void OnStart() => ShowBox("TextBox");
}

public sealed class HideTextBox : ATreeTask
{
    protected override void OnStart() => Tree.GiveBack(TutorialTags.TEXTBOX);
}

/// Until the player has touched it away. That touch does nothing else.
public sealed class ShowButtonTextBox : AShowTextBox
{
    protected override void OnStart()
    {
        Status = TreeStatus.Running;
        var box = ShowBox("ButtonTextBox");
        box.Find<UIButtonTextBox>()!.Pressed += () => Status = TreeStatus.Success;
        box.Find<UITextBox>()!.ShowPrompt();
    }

    protected override void OnEnd() => Tree.GiveBack(TutorialTags.TEXTBOX);
}
