namespace Fernwick;

/// What the booster that is ready does, in place of the other boosters.
public sealed class UIInGameReadyBoosterInfo : Component
{
    Image _icon = null!;
    Text _nameText = null!, _descriptionText = null!;
    Node _selectedBoosterButtonParent = null!;

    /// For what is not aimed at the board.
    Node _use = null!;

    /// How wide the words may be, alone and beside that button.
    float _width = 620, _widthBesideUse = 380;

    public void SetInfo(BoosterData boosterData, Node? selectedBoosterButton)
    {
        Node.Active = true;
        _nameText.Value = boosterData.Name;
        _descriptionText.Key = boosterData.descriptionID;
        _icon.Picture = Picture.Get(boosterData.icon);
        _use.Active = !boosterData.highlightBoard;
        foreach (var box in new[] { _nameText.Node.Rect!, _descriptionText.Node.Rect! })
            box.SizeDelta = box.SizeDelta with { X = _use.Active ? _widthBesideUse : _width };
        if (selectedBoosterButton is null) return;
        selectedBoosterButton.SetParent(_selectedBoosterButtonParent, true);
        selectedBoosterButton.MoveAnchoredTo(Vector2.Zero, 0.15f);
    }

    void OnBtnUse() => World.Get<InGameManager>().InputController.UseBooster(Coord.none);

    public void Disable() => Node.Active = false;
}
