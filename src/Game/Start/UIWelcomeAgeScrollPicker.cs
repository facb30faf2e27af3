namespace Fernwick;

public sealed record UIWelcomeAgeScrollPickerItemData(string text, int age);

/// All ages that a player may have. At first none is chosen.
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

    /// 0 as long as there is none, or while a hand turns it. What an arrow or a key has asked for counts at once.
    public int GetPickedAge() => IsThrown || GetDataCount() == 0 ? 0 : GetData(Aim).age;
}

public sealed class UIWelcomeAgeScrollPickerItem : AUIScrollPickerItem<UIWelcomeAgeScrollPickerItemData>
{
    Text _ageText = null!;

    protected override void OnSetInfo(UIWelcomeAgeScrollPickerItemData data) => _ageText.Value = data.text;
}
