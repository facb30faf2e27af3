namespace Fernwick;

/// <summary>The usual message: a title, a text, a button, and perhaps a picture.</summary>
public sealed class UIGeneral : APopup
{
    public sealed class Param
    {
        public string title = "", description = "", confirm = "";
        public Picture? icon;

        /// <summary>Shown in place of a picture: what the player has got.</summary>
        public GameRewardData? reward;

        /// <summary>Paths of templates: one in place of a picture, and one behind the upper edge.</summary>
        public string prefabPath = "", topBackPrefabPath = "";

        /// <summary>Called if the popup is closed in any other way than by its button.</summary>
        public Action? onClose;
        public Action? onConfirm;
        public bool showCloseButton = true;

        /// <summary>Calls `action`, however the popup is closed.</summary>
        public static Param MakeParamWithOneActionForTextOnly(string title, string description, string confirm, Action action) =>
            new() { title = title, description = description, confirm = confirm, onClose = action, onConfirm = action, showCloseButton = false };
    }

    Text _titleText = null!, _descriptionText = null!, _confirmText = null!;
    Image _icon = null!;
    UIRewardRow _reward = null!;
    Node _closeButton = null!, _prefabParent = null!, _topBackParent = null!;
    UIPanel _panel = null!;

    /// <summary>Length that the panel loses without a picture.</summary>
    float _lengthOfIcon = 220;
    Param _param = new();
    bool _confirm;

    public override PopupID PopupID => PopupID.General;
    protected override bool CanClosePopup() => _param.showCloseButton;

    protected override void OnUISetInfo()
    {
        _param = (Param)GetParam()!;
        _titleText.Value = _param.title;
        _descriptionText.Value = _param.description;
        _confirmText.Value = _param.confirm;
        _icon.Picture = _param.icon;
        _icon.Node.Active = _param.icon is not null;
        _reward.SetInfo(_param.reward);
        Fill(_prefabParent, _param.icon is null ? _param.prefabPath : "");
        Fill(_topBackParent, _param.topBackPrefabPath);
        _panel.Stretch(_icon.Node.Active || _param.reward is not null || _prefabParent.Children.Length > 0 ? 0 : -_lengthOfIcon);
        _closeButton.Active = _param.showCloseButton;
    }

    static void Fill(Node parent, string path)
    {
        foreach (var old in parent.Children.ToArray()) old.Destroy();
        if (path != "") Template.Get(path).Instantiate(parent.World, parent);
    }

    protected override void OnUIPush() => _confirm = false;

    void OnBtn()
    {
        _confirm = true;
        Pop();
    }

    protected override void OnUIPop()
    {
        if (_confirm) _param.onConfirm?.Invoke();
        else _param.onClose?.Invoke();
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        OnBtn();
        return true;
    }

    // ---- messages that several screens show; all texts are IDs

    public static void Show(string titleID, string descriptionID, string confirmID, string icon = "", Action? onConfirm = null,
        string? topDimmerID = null) =>
        PopupManager.I.Push(PopupID.General, new Param
        {
            title = StringDataManager.I.GetString(titleID), description = StringDataManager.I.GetString(descriptionID),
            confirm = StringDataManager.I.GetString(confirmID),
            icon = icon == "" ? null : Picture.Get(icon), onConfirm = onConfirm,
        }, topDimmerID, hidePrev: topDimmerID is not null);

    public static void ShowOfflinePopup(string? topDimmerID = null) =>
        Show("error_network.title", "error_network.desc", "common.button_continue", "icons/no_connection", topDimmerID: topDimmerID);

    /// <summary>`bought` is shown in the popup, if nothing else shows what was bought.</summary>
    public static void ShowPurchaseSuccessPopup(GameRewardData? bought, string? topDimmerID = null) =>
        PopupManager.I.Push(PopupID.General, new Param
        {
            title = StringDataManager.I.GetString("purchase_success.title"), description = StringDataManager.I.GetString("purchase_success.desc"),
            confirm = StringDataManager.I.GetString("common.button_continue"),
            icon = bought is null ? Picture.Get("icons/gift") : null, reward = bought,
            topBackPrefabPath = "UI/Screens/Popup/General/TopBack/Shop_purchaseSuccessImage",
        }, topDimmerID, hidePrev: topDimmerID is not null);

    public static void ShowPurchaseCancelPopup(string? topDimmerID = null) =>
        Show("purchase_cancel.title", "purchase_cancel.desc", "common.button_continue", "icons/warning", topDimmerID: topDimmerID);
    public static void ShowPurchaseFailPopup(string? topDimmerID = null) =>
        Show("purchase_failure.title", "purchase_failure.desc", "common.button_continue", "icons/warning", topDimmerID: topDimmerID);
}
