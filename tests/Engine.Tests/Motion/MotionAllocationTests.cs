using SkiaSharp;

namespace Engine.Tests.Motion;

public class MotionAllocationTests
{
    [Fact]
    public void Running_movements_allocate_nothing_and_nor_does_drawing_them()
    {
        using var world = new World(1);
        for (var i = 0; i < 20; i++)
        {
            var node = new Node(world);
            node.MoveTo(new(100, 0), 0.5f).Loops(-1, yoyo: true).Ease(Ease.OutBack);
            node.Sequence().Append(node.ScaleTo(2, 0.1f)).AppendWait(0.1f).Append(node.ScaleTo(1, 0.1f)).Loops(-1);
            node.Add(new TweenAnimation { Property = MotionProperty.Rotation, To = 360, Loops = -1, AutoPlay = true });
            var clip = new Clip { IsLoop = true, Tracks = [new() { Property = MotionProperty.Y, Keys = Curve.Parse("0 0, 0.3 10, 0.5 0") }] };
            node.Add(new ClipPlayer { Clips = [clip], AutoPlay = true });
            node.Add(new StatePlayer { Machine = new() { States = [new() { Name = "on", Clip = clip }] } });
            node.Add(new Emitter { Rate = 100, IsLoop = true, Speed = new(10, 20), SizeOverLife = Curve.Parse("0 1, 1 0"),
                Pictures = [Picture.Get("effects/spark")] });
            node.Add(new Trail { Picture = Picture.Get("effects/beam") });
        }
        using var surface = SKSurface.Create(new SKImageInfo(200, 200));
        using var painter = new Painter(null) { IsStill = true };
        var canvas = surface.Canvas;
        var effects = world.Root.FindAll<Drawable>();
        Action draw = () =>
        {
            using var look = PixelBudget.Open();
            painter.Begin(canvas);
            painter.SetPlace(Matrix3x2.Identity, Color.White, false);
            foreach (var effect in effects) effect.Draw(painter);
            painter.Flush();
            painter.MakeMissing();
        };
        for (var i = 0; i < 200; i++) world.Step(0.016f, draw);
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (var i = 0; i < 200; i++) world.Step(0.016f, draw);
        }));
    }

    [Fact]
    public void A_tween_started_after_others_have_ended_allocates_nothing()
    {
        using var world = new World(1);
        var node = new Node(world);
        void Play()
        {
            node.MoveTo(new(100, 0), 0.02f).Ease(Ease.OutBack).Id(node);
            node.Sequence().Append(node.ScaleTo(2, 0.01f)).Append(node.ScaleTo(1, 0.01f));
            for (var i = 0; i < 4; i++) world.Step(0.016f);
        }
        for (var i = 0; i < 20; i++) Play();
        Assert.Equal(0, Garbage.Of(() =>
        {
            for (var i = 0; i < 20; i++) Play();
        }));
    }
}
