namespace Fernwick;

/// <summary>A notice with an OK button.</summary>
public class UIMsgBox : APopup
{
    public sealed class Param
    {
        public string Contents = "";

        // Title, and text of the button; empty for the usual texts.
        public string Title = "", OKButton = "";
        public Action? OnCloseAction;
    }

    /// <summary>Shown to developers who have forgotten the text.</summary>
    internal const string NoContents = "<color=red>Need Contents !!!</color>";

    Text _titleText = null!, _contentsText = null!, _okText = null!;

    public override PopupID PopupID => PopupID.MsgBox;
    protected virtual string UsualButtonID => "common.button_ok";

    protected override void OnUISetInfo()
    {
        var param = (Param)GetParam()!;
        _contentsText.Value = param.Contents == "" ? NoContents : param.Contents;
        _titleText.Value = param.Title == "" ? StringDataManager.I.GetString("common.msgbox_notice") : param.Title;
        _okText.Value = param.OKButton == "" ? StringDataManager.I.GetString(UsualButtonID) : param.OKButton;
    }

    protected override void OnUIPop() => ((Param)GetParam()!).OnCloseAction?.Invoke();
}

/// <summary>A notice with a long text that can be scrolled. Its button usually says yes.</summary>
public sealed class UIBigMsgBox : UIMsgBox
{
    public override PopupID PopupID => PopupID.BigMsgBox;
    protected override string UsualButtonID => "common.button_yes";
}
