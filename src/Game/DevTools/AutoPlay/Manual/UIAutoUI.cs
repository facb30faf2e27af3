using System.Globalization;

namespace Fernwick;

/// <summary>Lists the presets by which the game can play itself, and sets their speed.</summary>
public sealed class UIAutoUI : APopup
{
    const float SpeedLimit = 100, TermLimit = 10;

    UIAutoUIList _autoUIList = null!;
    InputField _inputPlaySpeed = null!, _inputUpdateTerm = null!;
    Text _curPlaySpeed = null!, _curUpdateTerm = null!;
    float _timeScaleMax = 50, _updateTermMax = 5;

    public override PopupID PopupID => PopupID.AutoUI;

    protected override void OnUIInit()
    {
        _inputPlaySpeed.Submitted += _ => ChangePlaySpeed();
        _inputUpdateTerm.Submitted += _ => ChangeUpdateTerm();
        Show(_curPlaySpeed, _autoUIList.TimeScale, false);
        Show(_curUpdateTerm, _autoUIList.UpdateTerm, false);
    }

    protected override void OnUISetInfo() => _autoUIList.SetInfo();

    void ChangePlaySpeed() => _autoUIList.TimeScale = Change(_inputPlaySpeed, _curPlaySpeed, _autoUIList.TimeScale, _timeScaleMax, SpeedLimit);
    void ChangeUpdateTerm() => _autoUIList.UpdateTerm = Change(_inputUpdateTerm, _curUpdateTerm, _autoUIList.UpdateTerm, _updateTermMax, TermLimit);

    /// <summary>Returns the typed number, or `max` if the number is above `max` or not above 0. Returns the old `value` if the text is no number, or
    /// if the number reaches `limit`.</summary>
    static float Change(InputField input, Text label, float value, float max, float limit)
    {
        if (!float.TryParse(input.Value, CultureInfo.InvariantCulture, out var number) || !float.IsFinite(number))
        {
            Log.Error("AutoPlay", $"Invalid Text. Name: {input.Value}");
            return value;
        }
        if (number >= limit)
        {
            Log.Error("AutoPlay", $"Invalid Number. Number: {input.Value}");
            return value;
        }
        input.Value = "";
        var isMax = number <= 0 || number >= max;
        value = isMax ? max : MathF.Round(number * 10) * 0.1f;
        Show(label, value, isMax);
        return value;
    }

    static void Show(Text label, float value, bool isMax) =>
        label.Value = $"x {value.ToString(isMax ? "" : "f1", CultureInfo.InvariantCulture)}{(isMax ? "(max)" : "")}";
}

public sealed record UIAutoUIListUnitData(UIAutoUIList list, AutoUIData autoUIData);

public sealed class UIAutoUIList : AUIScrollList<UIAutoUIListUnit, UIAutoUIListUnitData>
{
    public float TimeScale { get; set; } = 3;
    public float UpdateTerm { get; set; } = 1;

    public void SetInfo() =>
        MakeList(DataManager.I.GetDatas<AutoUIData>().Select(preset => new UIAutoUIListUnitData(this, preset)));

    internal void SelectTemplate(AutoUIData preset)
    {
        if (PopupManager.I.Contains(PopupID.MsgConfirm)) return;
        PopupManager.I.Push(PopupID.MsgConfirm, new UIMsgConfirm.Param
        {
            Title = "Check preset", Contents = $"Selected preset: {preset.ID}\nStarts the auto cheat.", YesButton = "Ok", NoButton = "Cancel",
            OnConfirmAction = isYes =>
            {
                if (isYes) AutoUI.ExecuteAutoUI(preset, TimeScale, UpdateTerm);
            },
        });
    }
}

public sealed class UIAutoUIListUnit : AUIScrollListUnit<UIAutoUIListUnitData>
{
    Text _content = null!, _description = null!;
    UIAutoUIListUnitData _data = null!;

    protected override void OnSetInfo(UIAutoUIListUnitData data) =>
        (_data, _content.Value, _description.Value) = (data, data.autoUIData.ID, data.autoUIData.description);

    void OnBtnSelect() => _data.list.SelectTemplate(_data.autoUIData);

    void OnBtnDetail()
    {
        if (PopupManager.I.Contains(PopupID.General)) return;
        var preset = _data.autoUIData;
        (string Name, object Value)[] settings =
        [
            ("purchase", preset.purchase), ("continueCount", preset.continueCount), ("setGold", preset.setGold),
            ("addMoveCount", preset.addMoveCount), ("playGrandCarnival", preset.playGrandCarnival), ("resetGrandCarnival", preset.resetGrandCarnival),
            ("playAllStarArena", preset.playAllStarArena), ("setPowerUpTerm", preset.setPowerUpTerm),
        ];
        var text = string.Concat(settings.Select(static setting => $"{setting.Name}: <color=blue>{setting.Value}</color>\n"));
        PopupManager.I.Push(PopupID.General, UIGeneral.Param.MakeParamWithOneActionForTextOnly(preset.ID, text, "OK", static () => { }));
    }
}
