namespace Fernwick;

/// <summary>The root of the merge board. While its node is active, the board is shown and can be touched.</summary>
public sealed class MergeManager : SingletonComponent<MergeManager>
{
    const float SecondsUntilComparison = 1;

    MergeBoard _mergeBoard = null!;
    Node _mergeBackgroundParent = null!;
    OutGameCameraManager _cameraManager = null!;
    Node? _backgroundView;
    double _compareTime = double.PositiveInfinity;

    public MergeBoard Board => _mergeBoard;
    public OutGameCameraManager CameraManager => _cameraManager;
    public MergeAnimationManager MergeAnimationManager { get; private set; } = null!;
    public MergeInputController MergeInputController { get; private set; } = null!;

    /// <summary>True once every building of the island stands.</summary>
    public bool IsEpisodeClear { get; set; }

    static MergePlay MergePlay => Global.MergePlay;

    protected override void OnCreate()
    {
        base.OnCreate();
        (MergeAnimationManager, MergeInputController) = (Node.Require<MergeAnimationManager>(), Node.Require<MergeInputController>());
        MergeInputController.Enabled = false;
    }

    /// <summary>Makes the board when it is shown for the first time.
    /// Later, corrects cells that an interrupted animation has left in a wrong state.</summary>
    protected override void OnEnable()
    {
        if (Global.Player?.MergeData is null) return;
        if (Board.Cells.Count == 0) MergePlay.StartMergeSystem(true);
        else
        {
            IsEpisodeClear = Episodes.CheckComplete(MergePlay.MergeInfo);
            MergePlay.MatchRecord();
            MergePlay.CheckRecommendConsume();
        }
    }

    protected override void OnDisable() => MergePlay.ForgetSequences();

    public void EnableMergeInputController(bool isEnabled)
    {
        if (!isEnabled) MergeInputController.StopInputRecommend();
        MergeInputController.Enabled = isEnabled;
        if (isEnabled) MergeInputController.StartCheckInputRecommend();
    }

    public void SetBackgroundView(int episodeID)
    {
        _backgroundView?.Destroy();
        _backgroundView = Template.Get(MergeBoard.FindView("Merge/BackgroundView/Episode_{0}", episodeID))
            .Instantiate(World, _mergeBackgroundParent);
        var light = IslandLight.Of(episodeID);
        light.ColourLandscape(_backgroundView);
        if (light.Air != "") Template.Get(light.Air).Instantiate(World, _backgroundView);
    }

    // ---- comparison of board and record

    /// <summary>Called after each move of the player. Compares the board with the record as soon as the board is at rest.</summary>
    public void CompareLater() => _compareTime = World.Clock.Now + SecondsUntilComparison;

    protected override void OnUpdate()
    {
        if (World.Clock.Now < _compareTime) return;
        if (MergeAnimationManager.IsPlayingMergeAnimation() || MergeInputController.IsDragging || ProtocolManager.I.IsRunning) CompareLater();
        else
        {
            _compareTime = double.PositiveInfinity;
            if (MergePlay.MatchRecord() is not "" and var difference) Log.Error("Merge", $"The board differed from the record: {difference}");
        }
    }
}
