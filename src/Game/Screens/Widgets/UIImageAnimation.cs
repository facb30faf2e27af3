namespace Fernwick;

/// <summary>Shows pictures one after the other in an image or a sprite, like a flip book.</summary>
public sealed class UIImageAnimation : Component
{
    public sealed record AnimData
    {
        public string Name { get; init; } = "";
        public List<Picture> Frames { get; init; } = [];
    }

    readonly bool _runOnEnable = true;

    /// <summary>Number of rounds; 0 for endless.</summary>
    readonly int _loopCountForRunOnEnable = 0;

    /// <summary>Length of a round in seconds.</summary>
    readonly float _duration = 1;
    readonly List<AnimData> _animDatas = [];

    AnimData? _animData;
    float _elapsedTime;
    int _loopCount, _elapsedLoop;

    public bool IsRunning { get; private set; }

    protected override void OnEnable()
    {
        if (!IsRunning && _runOnEnable && _animDatas.Count > 0) Run(_animDatas[0], _loopCountForRunOnEnable);
    }

    /// <summary>Runs the animation of this name, if there is one. `loopCount`: number of rounds; 0 for endless.</summary>
    public void Run(string animName, int loopCount = 0)
    {
        if (_animDatas.Find(data => data.Name == animName) is { } found) Run(found, loopCount);
    }

    public void Run(AnimData animData, int loopCount = 0) =>
        (_animData, _loopCount, _elapsedTime, _elapsedLoop, IsRunning) = (animData, loopCount, 0, 0, true);

    public void Stop() => IsRunning = false;

    protected override void OnUpdate()
    {
        if (!IsRunning) return;
        var frames = _animData!.Frames;
        var frame = frames[Math.Min((int)(_elapsedTime / _duration * frames.Count), frames.Count - 1)];
        if (Node.Get<Image>() is { } image) image.Picture = frame;
        else Node.Require<Sprite>().Picture = frame;
        if (_elapsedTime >= _duration)
        {
            _elapsedLoop++;
            if (_loopCount > 0 && _elapsedLoop >= _loopCount)
            {
                Stop();
                return;
            }
            _elapsedTime -= _duration;
        }
        _elapsedTime += World.Clock.Delta;
    }
}
