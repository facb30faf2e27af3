namespace Fernwick;

/// <summary>An amount of a currency, such as a price. Pale if the player doesn't have that much.</summary>
public sealed class UICurrencyInfo : Component
{
    static readonly Color _pale = new(1, 1, 1, 0.45f);

    Image _iconImage = null!;
    Text _valueText = null!;

    public void SetInfo(CurrencyType currencyType, int value, bool isEnabled = true)
    {
        _iconImage.Picture = Picture.Get(currencyType switch
        {
            CurrencyType.Star => "ui/star",
            CurrencyType.Life => "ui/heart",
            CurrencyType.Ticket => "ui/ticket",
            CurrencyType.Energy => "ui/energy",
            _ => "ui/coin",
        });
        _iconImage.Color = isEnabled ? Color.White : _pale;
        _valueText.SetNumber(value);
    }
}
