namespace Fernwick;

/// What the booster that is ready does, in place of the other boosters.
public sealed class UIInGameReadyBoosterInfo : Component
{
    Image _icon = null!;
    Text _nameText = null!, _descriptionText = null!;
    Node _selectedBoosterButtonParent = null!;

    public void SetInfo(BoosterData boosterData, Node? selectedBoosterButton)
    {
        Node.Active = true;
        _nameText.Key = boosterData.nameID;
        _descriptionText.Key = boosterData.descriptionID;
        _icon.Picture = Picture.Get(boosterData.icon);
        if (selectedBoosterButton is null) return;
        selectedBoosterButton.SetParent(_selectedBoosterButtonParent, true);
        selectedBoosterButton.MoveAnchoredTo(Vector2.Zero, 0.15f);
    }

    public void Disable() => Node.Active = false;
}
