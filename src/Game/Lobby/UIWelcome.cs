namespace Fernwick;

/// A new player says how old they are and agrees to the rules of the fair. There is no way around it.
public sealed class UIWelcome : APopup
{
    Text _ageText = null!;
    UIButton _confirmButton = null!;

    /// Below the youngest until the player has chosen.
    int _age;

    static int AgeMin => ConstDataManager.I.Data.ageMin;
    static int AgeMax => ConstDataManager.I.Data.ageMax;

    public override PopupID PopupID => PopupID.Welcome;
    protected override bool CanClosePopup() => false;

    protected override void OnUISetInfo()
    {
        _age = 0;
        ShowAge();
    }

    void ShowAge()
    {
        _ageText.Value = _age == 0 ? "–" : _age == AgeMax ? $"{_age}+" : $"{_age}";
        _confirmButton.Interactable = _age > 0;
    }

    /// The first step leads to an age in the middle.
    void OnBtnAge(int step)
    {
        _age = _age == 0 ? (AgeMin + AgeMax) / 3 : Math.Clamp(_age + step, AgeMin, AgeMax);
        ShowAge();
    }

    void OnBtnAccept()
    {
        if (_age <= 0) return;
        var data = PlatformData.Load();
        (data.age, data.isAcceptedPPAndTOS) = (_age, true);
        data.Save();
        Pop();
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        OnBtnAge(0);
        OnBtnAccept();
        return true;
    }
}
