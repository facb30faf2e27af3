namespace Fernwick;

/// <summary>Shows a sentence of the host in a place where the text box covers nothing important.
/// The host stands behind his counter if there is room for that.</summary>
public abstract class AShowTextBox : ATreeTask
{
    SharedText? _path = null;
    SharedText _contentsID = null!;

    /// <summary>`_pivotTransform`: node at whose height the text box stands. `_offset`: distance of the box from there.
    /// If both are missing, the step looks for free room.</summary>
    SharedTaggedTransform? _pivotTransform = null;
    SharedVector _offset = new(default);

    /// <summary>False if only the text should appear, because the host is on the screen already.</summary>
    bool _hasHost = true;

    protected Node ShowBox(string kind)
    {
        Tree.GiveBack(NodeTags.TextBox);
        // Remove older messages, which the player would see behind the box.
        ToastManager.I?.Clear();
        var path = _path?.Get(Tree) ?? "";
        var (box, world, movesAway) = (path == "" ? MakeWhereRoomIs(kind) : Make(path), World, path == "" && !IsPlaced);
        world.Sounds.Play("sfx_tutorial_speak");
        if (movesAway)
        {
            world.Screen.Resized += FindRoom;
            Global.MergePlay.OnBoxOpened += FindRoom;
        }
        Tree.Note(NodeTags.TextBox, () =>
        {
            world.Screen.Resized -= FindRoom;
            Global.MergePlay.OnBoxOpened -= FindRoom;
            box.Destroy();
        });
        return box;

        void FindRoom() => new FreeRoom().Place(box.Find<UITextBox>()!);
    }

    bool IsPlaced => _pivotTransform is not null || _offset.Get(Tree) != default;

    /// <summary>Makes the text box with the whole host, or only with the host's head if that covers less of the screen.</summary>
    Node MakeWhereRoomIs(string kind)
    {
        if (!_hasHost)
        {
            var words = Make($"Tutorial/Parts/Reserved/Upper{kind}");
            words.Find<UITextBox>()!.HideHost();
            new FreeRoom().Place(words.Find<UITextBox>()!);
            return words;
        }
        var whole = Make($"Tutorial/Parts/Reserved/Default{kind}");
        if (IsPlaced) return whole;
        var room = new FreeRoom();
        var covered = room.Place(whole.Find<UITextBox>()!);
        if (covered == 0) return whole;
        var head = Make($"Tutorial/Parts/Reserved/Upper{kind}");
        var (better, other) = room.Place(head.Find<UITextBox>()!) < covered ? (head, whole) : (whole, head);
        other.Destroy();
        return better;
    }

    Node Make(string path)
    {
        var box = TutorialParent.Show(path);
        if (_pivotTransform?.GetTransform(Tree) is { } pivot) box.WorldPosition = box.WorldPosition with { Y = pivot.WorldPosition.Y };
        box.Position += _offset.Get(Tree);
        box.Find<UITextBox>()!.SetInfo(StringDataManager.I.GetString(_contentsID.Get(Tree)));
        return box;
    }
}

/// <summary>Shows a sentence until another step hides it, or the lesson ends.</summary>
public sealed class ShowTextBox : AShowTextBox
{
    protected override void OnStart() => ShowBox("TextBox");
}

public sealed class HideTextBox : ATreeTask
{
    protected override void OnStart() => Tree.GiveBack(NodeTags.TextBox);
}

/// <summary>Shows a sentence until the player touches the screen. That touch does nothing else.</summary>
public sealed class ShowButtonTextBox : AShowTextBox
{
    bool _isPressed;

    protected override void OnStart()
    {
        (Status, _isPressed) = (TreeStatus.Running, false);
        var box = ShowBox("ButtonTextBox");
        box.Find<UIButtonTextBox>()!.Pressed += () => _isPressed = true;
        box.Find<UITextBox>()!.ShowPrompt();
    }

    /// <summary>Keeps the box until the frame after the touch. Otherwise the buttons below the box would get the touch, too.</summary>
    protected override TreeStatus OnUpdate() => _isPressed && !World.Input.WentUp ? TreeStatus.Success : TreeStatus.Running;

    protected override void OnEnd() => Tree.GiveBack(NodeTags.TextBox);
}
