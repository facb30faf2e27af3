namespace Fernwick;

/// The root of the merge board in the fair. While its node is switched on, the board is there and answers.
public sealed class MergeManager : SingletonComponent<MergeManager>
{
    /// Seconds of rest until the board is held against the record.
    const float QuietSeconds = 1;

    MergeBoard _mergeBoard = null!;
    Node _mergeBackgroundParent = null!;
    OutGameCameraManager _cameraManager = null!;
    Node? _backgroundView;
    double _compareTime = double.PositiveInfinity;

    public MergeBoard Board => _mergeBoard;
    public OutGameCameraManager CameraManager => _cameraManager;
    public MergeAnimationManager MergeAnimationManager { get; private set; } = null!;
    public MergeInputController MergeInputController { get; private set; } = null!;

    /// Every building of the island stands.
    public bool IsEpisodeClear { get; set; }

    static MergePlay MergePlay => Global.MergePlay;

    protected override void OnCreate()
    {
        base.OnCreate();
        (MergeAnimationManager, MergeInputController) = (Node.Require<MergeAnimationManager>(), Node.Require<MergeInputController>());
        MergeInputController.Enabled = false;
    }

    /// The board is made when it is first seen. What was broken off when it was left is put right.
    protected override void OnEnable()
    {
        if (Global.Player?.MergeData is null) return;
        if (Board.Cells.Count == 0) MergePlay.StartMergeSystem(true);
        else
        {
            IsEpisodeClear = Episodes.CheckComplete(MergePlay.MergeInfo);
            MergePlay.ShowRecord();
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

    // ---- when nothing moves, the board shows what the record says

    /// The player has done something.
    public void CompareLater() => _compareTime = World.Clock.Now + QuietSeconds;

    protected override void OnUpdate()
    {
        if (World.Clock.Now < _compareTime) return;
        if (MergeAnimationManager.IsPlayingMergeAnimation() || MergeInputController.IsDragging || ProtocolManager.I.IsRunning) CompareLater();
        else
        {
            _compareTime = double.PositiveInfinity;
            if (MergePlay.ShowRecord() is not "" and var difference) Log.Error("Merge", $"The board differed from the record: {difference}");
        }
    }
}
