using System.Numerics;

namespace Engine;

public sealed partial class Painter
{
    internal void Draw(TextLayout text, in TextColors colors, bool changesOften) => throw new NotImplementedException();
    internal void Fill(Box box, Color color) => throw new NotImplementedException();
    internal void BeginWindow(Box window, Vector2 shift) => throw new NotImplementedException();
    internal void EndWindow() => throw new NotImplementedException();
}
