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
        selectedBoosterButton?.SetParent(_selectedBoosterButtonParent, true);
    }

    public void Disable() => Node.Active = false;
}
