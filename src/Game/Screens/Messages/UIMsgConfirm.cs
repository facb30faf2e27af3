namespace Fernwick;

/// <summary>A question. Everything but its yes button counts as no.</summary>
public sealed class UIMsgConfirm : APopup
{
    public sealed class Param
    {
        public string Contents = "";

        // Title, and texts of the buttons; empty for the usual texts.
        public string Title = "", YesButton = "", NoButton = "";

        /// <summary>True if a click beside the popup means no; null for the template's setting.</summary>
        public bool? closeAtMarginClick;
        public Action<bool>? OnConfirmAction;

        /// <summary>True if the player gives something up by saying yes.</summary>
        public bool IsLoss;

        /// <summary>Shown above the question.</summary>
        public Picture? icon;

        /// <summary>Exchanges the places of yes and no.</summary>
        public bool swapButtonPosition;
    }

    Text _titleText = null!, _contentsText = null!, _yesText = null!, _lossText = null!, _noText = null!;
    Node _yes = null!, _loss = null!, _no = null!;
    Image _icon = null!;
    UIPanel _panel = null!;

    /// <summary>Length that the panel gains by a picture.</summary>
    float _lengthOfIcon = 210;
    Param _param = new();
    bool _confirm;

    public override PopupID PopupID => PopupID.MsgConfirm;
    public override bool CloseAtMarginClick => _param.closeAtMarginClick ?? base.CloseAtMarginClick;

    protected override void OnUISetInfo()
    {
        _param = (Param)GetParam()!;
        _contentsText.Value = _param switch
        {
            { OnConfirmAction: null } => "<color=red>Need Action !!!</color>",
            { Contents: "" } => UIMsgBox.NoContents,
            _ => _param.Contents,
        };
        _titleText.Value = Or(_param.Title, "common.msgbox_notice");
        _yesText.Value = _lossText.Value = Or(_param.YesButton, "common.button_yes");
        (_yes.Active, _loss.Active) = (!_param.IsLoss, _param.IsLoss);
        _noText.Value = Or(_param.NoButton, "common.button_no");
        _icon.Picture = _param.icon;
        _icon.Node.Active = _param.icon is not null;
        _panel.Stretch(_icon.Node.Active ? _lengthOfIcon : 0);
        foreach (var yes in (ReadOnlySpan<Node>)[_yes, _loss]) PutAside(yes, isLeft: _param.swapButtonPosition);
        PutAside(_no, isLeft: !_param.swapButtonPosition);
    }

    static void PutAside(Node button, bool isLeft)
    {
        var (rect, side) = (button.Rect!, isLeft ? 0 : 1);
        var way = Math.Abs(rect.AnchoredPosition.X);
        rect.AnchorMin = rect.AnchorMax = new(side, 0);
        rect.AnchoredPosition = rect.AnchoredPosition with { X = isLeft ? way : -way };
    }

    static string Or(string text, string usualID) => text == "" ? StringDataManager.I.GetString(usualID) : text;

    protected override void OnUIPush() => _confirm = false;

    void OnBtnYes()
    {
        _confirm = true;
        Pop();
    }

    void OnBtnNo() => Pop();
    protected override void OnUIPop() => _param.OnConfirmAction?.Invoke(_confirm);
}
