namespace Fernwick;

/// The host says one sentence. He leaves the half of the screen to which the finger points.
public sealed class ShowTextBox : ATreeTask
{
    SharedText? _path = null;
    SharedText _contentsID = null!;
    SharedVector _offset = new(default);

    protected override void OnStart()
    {
        Tree.GiveBack(Common.TAG_TEXTBOX);
        var path = _path?.Get(Tree) ?? "";
        if (path == "") path = World.FindTag(Common.TAG_FINGER) is { } finger && finger.WorldPosition.Y < World.Screen.Size.Y * 0.47f ? "Tutorial/Prefab/Reserved/UpperTextBox" : "Tutorial/Prefab/Reserved/DefaultTextBox";
        var box = TutorialParent.Show(path);
        box.Position += _offset.Get(Tree);
        box.Require<UITextBox>().SetInfo(StringDataManager.I.GetString(_contentsID.Get(Tree)));
        Tree.Note(Common.TAG_TEXTBOX, box.Destroy);
    }
}

public sealed class HideTextBox : ATreeTask
{
    protected override void OnStart() => Tree.GiveBack(Common.TAG_TEXTBOX);
}
