namespace Fernwick;

public sealed record UIWelcomeAgeScrollPickerItemData(string text, int age);

/// <summary>Lists the ages that a player can choose. At first none is chosen.</summary>
public sealed class UIWelcomeAgeScrollPicker : AUIScrollPicker<UIWelcomeAgeScrollPickerItem, UIWelcomeAgeScrollPickerItemData>
{
    public void SetInfo()
    {
        var (min, max) = (ConstDataManager.I.Data.ageMin, ConstDataManager.I.Data.ageMax);
        var ages = new List<UIWelcomeAgeScrollPickerItemData> { new("?", 0) };
        for (var age = min; age < max; age++) ages.Add(new($"{age}", age));
        ages.Add(new($"{max}+", max));
        MakeList(ages);
    }

    /// <summary>Returns the age, or 0 if none is chosen or the player is still turning the list. A choice by arrow or key counts at once.</summary>
    public int GetPickedAge() => IsThrown || GetDataCount() == 0 ? 0 : GetData(Aim).age;
}

public sealed class UIWelcomeAgeScrollPickerItem : AUIScrollPickerItem<UIWelcomeAgeScrollPickerItemData>
{
    Text _ageText = null!;

    protected override void OnSetInfo(UIWelcomeAgeScrollPickerItemData data) => _ageText.Value = data.text;
}
