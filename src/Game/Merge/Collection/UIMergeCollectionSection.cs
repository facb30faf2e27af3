namespace Fernwick;

/// <summary>A heading in the collection book, with the pictures below it. Hidden if there are no pictures.</summary>
public sealed class UIMergeCollectionSection : Component
{
    readonly List<UIMergeCollectionUnit> _units = [];
    Text _heading = null!;
    Node _grid = null!;

    public IReadOnlyList<UIMergeCollectionUnit> Units => _units;

    public void SetInfo(string headingID, List<UIMergeCollectionUnit.Info> infos)
    {
        _units.ForEach(static unit => unit.Node.Destroy());
        _units.Clear();
        Node.Active = infos.Count > 0;
        _heading.Node.Active = headingID != "";
        if (headingID != "") _heading.Key = headingID;
        foreach (var info in infos)
        {
            var unit = Template.Get("UI/Screens/Merge/CollectionUnit").Instantiate(World, _grid).Require<UIMergeCollectionUnit>();
            unit.SetInfo(info);
            _units.Add(unit);
        }
    }

    public void Select(UIMergeCollectionUnit? selected) => _units.ForEach(unit => unit.SetSelected(unit == selected));

    /// <summary>Selects a unit, as if the player had pressed it.</summary>
    public void SelectID(int id)
    {
        if (_units.Find(unit => unit.Shown.id == id) is not { } unit) return;
        if (unit.Shown.isSpawner) Select(unit);
        else unit.Shown.onButton?.Invoke(unit);
    }
}
