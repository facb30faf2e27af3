namespace Fernwick;

/// A building that stands, or is still missing.
public sealed class UIMergeSpawnerInfoLandmarkUnit : Component
{
    Node _enabledObject = null!;
    TweenAnimation _starEffectTweener = null!;

    /// It stands, but its star is still on the way here.
    bool _isWaitingEffectArrival;

    public int GoalID { get; set; }
    public bool IsLit => _enabledObject.Active;

    public void UpdateInfo(MergeData mergeInfo) =>
        _enabledObject.Active = !_isWaitingEffectArrival && mergeInfo.GetMergeBaseElementData(GoalID) is not null;
    public void AwaitStar() => _isWaitingEffectArrival = true;

    public void ShowStar()
    {
        _isWaitingEffectArrival = false;
        _enabledObject.Active = true;
        _starEffectTweener.Restart();
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, Node);
    }

    /// A star that was broken off on its way will not come.
    protected override void OnDisable() => _isWaitingEffectArrival = false;
}
