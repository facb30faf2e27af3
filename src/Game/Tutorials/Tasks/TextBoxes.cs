namespace Fernwick;

/// The host says one sentence. He leaves the half of the screen to which the finger points.
public sealed class ShowTextBox : ATreeTask
{
    const float LowerPart = 0.47f;

    SharedText? _path = null;
    SharedText _contentsID = null!;
    SharedVector _offset = new(default);

    bool IsFingerBelow => World.FindTag(Common.TAG_FINGER) is { } finger && finger.WorldPosition.Y < World.Screen.Size.Y * LowerPart;

    protected override void OnStart()
    {
        Tree.GiveBack(Common.TAG_TEXTBOX);
        var path = _path?.Get(Tree) ?? "";
        if (path == "") path = $"Tutorial/Prefab/Reserved/{(IsFingerBelow ? "Upper" : "Default")}TextBox";
        var box = TutorialParent.Show(path);
        box.Position += _offset.Get(Tree);
        box.Require<UITextBox>().SetInfo(StringDataManager.I.GetString(_contentsID.Get(Tree)));
        World.Sounds.Play("sfx_tutorial_speak");
        Tree.Note(Common.TAG_TEXTBOX, box.Destroy);
    }
}

public sealed class HideTextBox : ATreeTask
{
    protected override void OnStart() => Tree.GiveBack(Common.TAG_TEXTBOX);
}
