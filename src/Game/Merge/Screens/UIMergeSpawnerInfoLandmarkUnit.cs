namespace Fernwick;

/// <summary>The star of a building, lit once the building is finished.</summary>
public sealed class UIMergeSpawnerInfoLandmarkUnit : Component
{
    Node _enabledObject = null!;
    TweenAnimation _starEffectTweener = null!;

    /// <summary>True while the building is finished, but the flying star from the board hasn't arrived yet.</summary>
    bool _isWaitingEffectArrival;

    public int GoalID { get; set; }
    public bool IsLit => _enabledObject.Active;

    /// <summary>True once the building is finished, even while the flying star is still on its way.</summary>
    public bool IsFinished => IsLit || _isWaitingEffectArrival;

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

    /// <summary>Ends the wait for the star, because an interrupted flight never arrives.</summary>
    protected override void OnDisable() => _isWaitingEffectArrival = false;
}
