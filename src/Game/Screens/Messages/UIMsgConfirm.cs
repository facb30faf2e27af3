namespace Fernwick;

/// A question: yes, or anything else for no.
public sealed class UIMsgConfirm : APopup
{
    public sealed class Param
    {
        public string Contents = "";

        // Empty for the usual ones.
        public string Title = "", YesButton = "", NoButton = "";

        /// Whether a click beside it means no; not set leaves it to the template.
        public bool? closeAtMarginClick;
        public Action<bool>? OnConfirmAction;

        /// Yes gives something up.
        public bool IsLoss;
    }

    Text _titleText = null!, _contentsText = null!, _yesText = null!, _lossText = null!, _noText = null!;
    Node _yes = null!, _loss = null!;
    Param _param = new();
    bool _confirm;

    public override PopupID PopupID => PopupID.MsgConfirm;
    public override bool CloseAtMarginClick => _param.closeAtMarginClick ?? base.CloseAtMarginClick;

    protected override void OnUISetInfo()
    {
        _param = (Param)GetParam()!;
        _contentsText.Value = _param.Contents;
        _titleText.Value = Or(_param.Title, "common.msgbox_notice");
        _yesText.Value = _lossText.Value = Or(_param.YesButton, "common.button_yes");
        (_yes.Active, _loss.Active) = (!_param.IsLoss, _param.IsLoss);
        _noText.Value = Or(_param.NoButton, "common.button_no");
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
