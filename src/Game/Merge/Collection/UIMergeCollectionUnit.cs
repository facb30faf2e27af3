namespace Fernwick;

/// <summary>A thing in the collection book.</summary>
public sealed class UIMergeCollectionUnit : Component
{
    public enum State { Made, Seen, Unknown, Locked }

    /// <summary>`number`: stage; 0 is not shown. `percent`: share of this thing in what a spawner makes.</summary>
    public sealed record Info(int id, bool isSpawner, State state, int number, Action<UIMergeCollectionUnit>? onButton, int percent = 0);

    UIMergeElementIcon _icon = null!;
    Node _questionIcon = null!, _lockIcon = null!, _selectedIcon = null!, _energyIcon = null!, _arrow = null!;
    Text _numberText = null!;
    TweenAnimation _shake = null!;

    public Info Shown { get; private set; } = null!;

    public void SetInfo(Info info)
    {
        Shown = info;
        var isKnown = info.state is State.Made or State.Seen;
        (_icon.Node.Active, _questionIcon.Active, _lockIcon.Active) = (isKnown, info.state == State.Unknown, info.state == State.Locked);
        _energyIcon.Active = info.isSpawner && isKnown;
        if (info.number > 0) _numberText.SetNumber(info.number);
        else if (info.percent > 0) _numberText.Value = StringDataManager.I.GetString("common.ui_percent", info.percent);
        // Show an arrow from the stage before, unless that stage is the last one in the row above.
        _arrow.Active = info.number > 1 && info.number % 4 != 1;
        if (!isKnown) return;
        if (info.isSpawner) _icon.SetSpawner(info.id);
        else _icon.SetInfo(info.id);
        _icon.SetGrey(info.state == State.Seen);
    }

    public void SetSelected(bool isSelected) => _selectedIcon.Active = isSelected;

    public void OnBtnAction()
    {
        if (Shown.state == State.Locked)
        {
            var episode = DataManager.I.GetUnlockSpawnerEpisodeID(MergeIDs.GetGroupID(Shown.id), Shown.number);
            UIMsgModeless.Show(StringDataManager.I.GetString("common.unlocks_at_episode", episode), Node, DirectionFlag.Top,
                "UIMergeCollectionUnit.ShowModeless");
        }
        if (Shown.state is State.Locked or State.Unknown) _shake.Restart();
        else Shown.onButton?.Invoke(this);
    }
}
