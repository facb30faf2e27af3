namespace Fernwick;

/// <summary>Describes the chosen booster, in place of the other ones.</summary>
public sealed class UIInGameReadyBoosterInfo : Component
{
    Image _icon = null!;
    Text _nameText = null!, _descriptionText = null!;
    Node _selectedBoosterButtonParent = null!;

    /// <summary>The button that uses boosters without a target.</summary>
    Node _use = null!;

    /// <summary>Widths of the texts: `_width` without the button `_use`, `_widthBesideUse` beside it.</summary>
    float _width = 606, _widthBesideUse = 366;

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
