using System.Diagnostics;
using Fernwick;
using SkiaSharp;

/// <summary>Time of a frame from its first step to its last pixel, beside the time of the pixels alone.</summary>
static class FrameRows
{
    /// <summary>A level with one of the largest and fullest boards.</summary>
    const int FullLevel = 65;

    public static void Run(Bench bench)
    {
        const string Fair = "fair at rest: a frame", Level = "level in play: a frame";
        const string Lawn = "merge board at rest: a frame", Merging = "merge board while merging: a frame";
        if (!bench.Wants(Fair) && !bench.Wants(Level) && !bench.Wants(Lawn) && !bench.Wants(Merging)) return;
        using var game = new RecordedGame();
        game.GoToFair(FullLevel);
        game.Measure(bench, Fair, () => game.Wait(10));
        MergeManager.I.CameraManager.SetCameraSizeWithoutTween(true);
        game.Wait(2);
        game.Measure(bench, Lawn, () => game.Wait(10));
        game.Measure(bench, Merging, () => game.Merge(40));
        MergeManager.I.CameraManager.SetCameraSizeWithoutTween(false);
        game.GoToLevel();
        game.Measure(bench, Level, () => game.Play(60));
    }

    /// <summary>Draws each frame, and then sends the same commands to the graphics library again, without the game.
    /// The pixels take equally long for both.</summary>
    sealed class RecordedGame : OpenGame
    {
        readonly RecordingSurface _surface = new();
        readonly Renderer _renderer;
        readonly List<double> _times = [], _bareTimes = [];

        public RecordedGame() => _renderer = new(World, _surface);

        public void Measure(Bench bench, string name, Action play)
        {
            _times.Clear();
            _bareTimes.Clear();
            play();
            bench.Beside(name, 1.2, Bench.MiddleOf([.. _times]), Bench.MiddleOf([.. _bareTimes]), "µs");
        }

        public override void Step()
        {
            var start = Stopwatch.GetTimestamp();
            World.Step(Frame, _renderer.Draw);
            _times.Add(Stopwatch.GetElapsedTime(start).TotalMicroseconds);
            _bareTimes.Add((_surface.Repeat() + _surface.PixelTime).TotalMicroseconds);
        }

        public override void Dispose()
        {
            _renderer.Dispose();
            _surface.Dispose();
            base.Dispose();
        }
    }

    /// <summary>Keeps the drawing commands of the last frame, and measures the time of the frame's pixels apart.</summary>
    sealed class RecordingSurface : Surface
    {
        readonly SKSurface _pixels = SKSurface.Create(new SKImageInfo(540, 960));
        readonly SKPictureRecorder _recorder = new();
        SKPicture? _frame;

        /// <summary>Time that the pixels of the last frame took.</summary>
        public TimeSpan PixelTime { get; private set; }

        public override Vector2 Size => new(540, 960);

        internal override SKCanvas Begin() => _recorder.BeginRecording(new(0, 0, Size.X, Size.Y));

        internal override void End(bool isWhole)
        {
            _frame?.Dispose();
            _frame = _recorder.EndRecording();
            if (!isWhole) return;
            var start = Stopwatch.GetTimestamp();
            _pixels.Canvas.DrawPicture(_frame);
            PixelTime = Stopwatch.GetElapsedTime(start);
        }

        /// <summary>Records the commands of the last frame again, and returns the time that this takes.</summary>
        public TimeSpan Repeat()
        {
            var start = Stopwatch.GetTimestamp();
            _frame!.Playback(Begin());
            _recorder.EndRecording().Dispose();
            return Stopwatch.GetElapsedTime(start);
        }

        private protected override SKImage Photograph() => _pixels.Snapshot();

        public override void Dispose()
        {
            _frame?.Dispose();
            _recorder.Dispose();
            _pixels.Dispose();
        }
    }
}
