namespace Fernwick;

/// <summary>Opens a popup that needs no parameter.</summary>
public sealed class ShowPopupNoParam : ATreeTask
{
    SharedValue<PopupID> _popupID = PopupID.None;

    protected override void OnStart() => PopupManager.I.Push(_popupID.Get(Tree));
}

/// <summary>Gives a booster as a present, and waits until the player has taken it.</summary>
public sealed class ShowPopup_BoosterReward : ATreeTask
{
    SharedValue<int> _rewardID = 0;

    protected override bool EndsWithScreen => false;

    protected override void OnStart()
    {
        Status = TreeStatus.Running;
        PopupManager.I.Push(PopupID.BoosterReward, new UIBoosterReward.Param(_rewardID.Get(Tree), TutorialManager.I.CurrentID));
    }

    protected override TreeStatus OnUpdate() => PopupManager.I.Contains(PopupID.BoosterReward) ? TreeStatus.Running : TreeStatus.Success;
}

/// <summary>Gives a reward without showing a box. The lesson is then over for good, so that the player can't get the reward again.</summary>
public sealed class GetReward : ATreeTask
{
    SharedValue<int> _rewardID = 0;

    protected override bool EndsWithScreen => false;

    protected override void OnStart()
    {
        Status = TreeStatus.Running;
        Ask();
    }

    void Ask() => ProtocolManager.I.Ask<Protocol_GetReward.ResponseParam>(ProtocolID.GetReward,
        new Protocol_GetReward.RequestParam { rewardID = _rewardID.Get(Tree), tutorialID = TutorialManager.I.CurrentID },
        _ => Status = TreeStatus.Success, OnRefused);

    /// <summary>Fails at once if the reward doesn't exist, because another try couldn't help.</summary>
    void OnRefused(ProtocolErrorCode error)
    {
        if (error == ProtocolErrorCode.NotFoundRewardData) Status = TreeStatus.Failure;
        else TutorialManager.AskToTryAgain(Ask, () => Status = TreeStatus.Failure);
    }
}

/// <summary>Stores an open popup for the next steps.</summary>
public sealed class PopupToGameObject : ATreeTask
{
    SharedValue<PopupID> _popupID = PopupID.None;
    SharedObject<Node> _storeResult = null!;

    protected override void OnStart()
    {
        var popupID = _popupID.Get(Tree);
        if (PopupManager.I.GetPopupData(popupID)?.Popup is { } popup)
            _storeResult.Set(Tree, popup.Node);
        else
        {
            Log.Error("Tutorial", $"Not found PopupData : {popupID}");
            Status = TreeStatus.Failure;
        }
    }
}

/// <summary>Fails unless the player is signed in, and has used `SignInMethod.Facebook` for that.</summary>
public sealed class CheckFacebookLogin : ATreeTask
{
    protected override void OnStart()
    {
        if (CloudLink.I?.Providers.SignedInWith.Contains($"{SignInMethod.Facebook}") is not true) Status = TreeStatus.Failure;
    }
}
