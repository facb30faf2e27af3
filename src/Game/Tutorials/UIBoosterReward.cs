namespace Fernwick;

/// <summary>Presents a new booster with its picture, its name and its effect. When the player takes the booster, it flies to its button.</summary>
public sealed class UIBoosterReward : APopup
{
    /// <summary>`tutorialID`: ID of the lesson that gives the reward.
    /// The lesson is over for good once the reward is given, even if the lesson was interrupted before.</summary>
    public sealed record Param(int rewardID, int tutorialID);

    Image _icon = null!;
    Text _nameText = null!, _descriptionText = null!, _countText = null!;
    bool _isClaimed;

    public override PopupID PopupID => PopupID.BoosterReward;
    protected override Action? ClaimResult => _isClaimed ? null : OnBtnClaim;

    int RewardID => ((Param)GetParam()!).rewardID;

    protected override void OnUISetInfo()
    {
        _isClaimed = false;
        if (DataManager.I.GetRewardData(RewardID) is not { } reward) Log.Error("Tutorial", $"No RewardData. ID : {RewardID}");
        else if (reward is not { boosterIDs: [var id, ..], boosterCounts: [var count, ..] } || DataManager.I.GetBoosterData(id) is not { } booster)
            Log.Error("Tutorial", $"Invalid RewardData. ID : {reward.ID}");
        else
        {
            _icon.Picture = Picture.Get(booster.icon);
            (_nameText.Key, _descriptionText.Key) = (booster.nameID, booster.tutorialPopupDescriptionID);
            _countText.Value = Formats.GetCountText(count);
        }
    }

    protected override void OnUIPush() => World.Sounds.Play("sfx_reward_appear");

    void OnBtnClaim()
    {
        if (_isClaimed) return;
        _isClaimed = true;
        ProtocolManager.I.Ask<Protocol_GetReward.ResponseParam>(ProtocolID.GetReward,
            new Protocol_GetReward.RequestParam { rewardID = RewardID, tutorialID = ((Param)GetParam()!).tutorialID },
            response => Give(DataManager.I.GetRewardData(response.rewardID)!), _ => _isClaimed = false);
    }

    /// <summary>Adds the booster to the running level, which has its own list of boosters,
    /// and lets the picture fly to the booster's button.</summary>
    void Give(GameRewardData reward)
    {
        var level = World.Get<InGameManager>();
        level.Logic.Boosters.AddBooster(reward);
        foreach (var button in World.Root.FindAll<UIInGameBoosterButton>()) button.UpdateInfo();
        if (World.FindTag(NodeTags.GetTagBoosterButton(reward.boosterIDs[0])) is { } target)
            UIFlyingIcon.Fly(_icon.Picture!, _icon.Node.WorldPosition, target);
        World.Sounds.Play("sfx_reward_get");
        // Stop ignoring taps at the place of the last "next" button. From here on, a tap there may be meant for the button of the new booster.
        Global.TemporaryInfoManager.touchOfNext = null;
        Pop();
    }
}
