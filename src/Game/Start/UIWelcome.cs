namespace Fernwick;

/// <summary>Asks a new player for their age and their consent to the rules of the fair. The popup can't be closed without both.</summary>
public sealed class UIWelcome : APopup
{
    /// <summary>Age that the first touch of an arrow selects. All other ages are only some touches away from this one.</summary>
    const int FirstAge = 28;

    UIWelcomeAgeScrollPicker _ageScrollPicker = null!;
    UIButton _confirmButton = null!;
    Text _rulesText = null!;

    /// <summary>The plate that shows the age.</summary>
    Node _plate = null!;

    /// <summary>Animations that draw attention to the arrows until an age is chosen.</summary>
    TweenAnimation[] _arrows = [];
    int _typedAge;

    public override PopupID PopupID => PopupID.Welcome;
    protected override bool CanClosePopup() => false;

    protected override void OnUISetInfo()
    {
        _ageScrollPicker.SetInfo();
        _confirmButton.Interactable = false;
        if (!CloudLink.I.IsAlone) _rulesText.Key = "welcome.rules_server";
    }

    protected override void OnUpdate()
    {
        foreach (var press in World.Input.Keys)
            if (press.Key is >= Key.Digit0 and <= Key.Digit9) Type(press.Key - Key.Digit0);
        _confirmButton.Interactable = _ageScrollPicker.GetPickedAge() > 0;
        foreach (var arrow in _arrows) arrow.Enabled = _ageScrollPicker.Aim == 0;
        if (!_confirmButton.Interactable && World.Input.WentDown && World.Pointer.Over?.Node.FindUp<UIButton>() == _confirmButton)
            ShowWhatIsMissing();
    }

    /// <summary>Shows the hint again at each tap: without a `callID`, a second tap doesn't close it.</summary>
    void ShowWhatIsMissing()
    {
        UIMsgModeless.Show(StringDataManager.I.GetString("welcome.age_missing"), _plate, DirectionFlag.Bottom, callID: "");
        _plate.Sequence().Id(this).Append(_plate.ScaleTo(1.15f, 0.12f)).Append(_plate.ScaleTo(1, 0.2f).Ease(Ease.OutBack));
    }

    /// <summary>Adds a typed digit to the age. A third digit begins a new number.</summary>
    void Type(int digit)
    {
        _typedAge = _typedAge * 10 + digit is < 100 and var age ? age : digit;
        if (_typedAge >= ConstDataManager.I.Data.ageMin) _ageScrollPicker.SnapTo(_typedAge - ConstDataManager.I.Data.ageMin + 1);
    }

    void OnBtnAge(int step)
    {
        var index = _ageScrollPicker.Aim;
        _ageScrollPicker.SnapTo(index == 0 ? FirstAge - ConstDataManager.I.Data.ageMin + 1 : Math.Max(1, index + step));
    }

    void OnBtnTermsOfService() => GamePages.ShowTerms();
    void OnBtnPrivacyPolicy() => GamePages.ShowPrivacy(CloudLink.I.IsAlone);

    void OnBtnAccept()
    {
        var age = _ageScrollPicker.GetPickedAge();
        if (age <= 0) return;
        LocalSaveManager.I.SetAge(age);
        var data = PlatformData.Load();
        data.isAcceptedPPAndTOS = true;
        // The logs of children are never sent.
        data.isAcceptedSendingLogs = !CloudLink.I.IsAlone && age > ConstDataManager.I.Data.minChildAge;
        data.Save();
        Pop();
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (_ageScrollPicker.GetIndex() == 0) OnBtnAge(1);
        OnBtnAccept();
        return true;
    }
}
