namespace Fernwick;

/// <summary>Lists all automatic players, each with a switch.</summary>
public sealed class UIAuto : APopup
{
    UIAutoList _autoList = null!;

    public override PopupID PopupID => PopupID.Auto;

    protected override void OnUISetInfo() => _autoList.SetInfo();
}

/// <summary>`autoName`: name of the automatic player's template.</summary>
public sealed record UIAutoListUnitData(string autoName);

public sealed class UIAutoList : AUIScrollList<UIAutoListUnit, UIAutoListUnitData>
{
    public void SetInfo() => MakeList(World.Resources.List("Auto").Select(static path => new UIAutoListUnitData(Path.GetFileName(path))));
}

public sealed class UIAutoListUnit : AUIScrollListUnit<UIAutoListUnitData>
{
    Text _autoNameText = null!;
    Node _enabledObject = null!;
    string _autoName = "";

    /// <summary>Node of the running automatic player; null if it is off. A child of the root, so that it stays when scenes change.</summary>
    Node? Running => World.Root.Child(_autoName);

    protected override void OnSetInfo(UIAutoListUnitData data)
    {
        _autoNameText.Value = _autoName = data.autoName;
        UpdateAutoInfo();
    }

    void UpdateAutoInfo() => _enabledObject.Active = Running is not null;

    void OnBtn()
    {
        if (Running is { } running) running.Destroy();
        else Template.Get($"Auto/{_autoName}").Instantiate(World).Name = _autoName;
        UpdateAutoInfo();
    }
}
