using System.Globalization;

namespace Fernwick;

/// <summary>Handles events in the clips of effects: "launch" makes the booster strike, and "shake;x;y;seconds" shakes the board.</summary>
public sealed class InGameAnimationCallback : Component
{
    public Action? Launch { get; set; }

    public void OnAnimEvent(string text)
    {
        var words = text.Split(';');
        if (words[0] == "launch") Launch?.Invoke();
        else if (words is ["shake", var x, var y, var time])
            World.Find<InGameManager>()?.CameraManager.ShakeBoard(new(Read(x), Read(y)), Read(time));
    }

    static float Read(string number) => float.Parse(number, CultureInfo.InvariantCulture);
}
