using System.Numerics;

namespace Engine;

public enum Key
{
    None, Escape, Return, Backspace, Delete, Left, Right, Up, Down, Home, End, Tab, Space, F11, F12, LeftBracket, RightBracket, Backslash,
    A, C, F, V, X, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
}

[Flags]
public enum KeyModifiers { None = 0, Shift = 1, Control = 2, Alt = 4 }

public readonly record struct KeyPress(Key Key, KeyModifiers Modifiers, bool IsRepeat);

/// <summary>The raw state of pointer and keyboard in this frame. Positions are screen pixels from the lower left.</summary>
public sealed class Input
{
    /// <summary>A position far from everything that a game shows.</summary>
    static readonly Vector2 _nowhere = new(-10000);

    readonly List<KeyPress> _keys = [];
    readonly List<string> _texts = [];

    public Vector2 PointerPosition
    {
        get;
        private set
        {
            field = value;
            HasPointer = true;
        }
    }

    /// <summary>True while the pointer is over the window; false in a game without one.</summary>
    public bool HasPointer { get; private set; }
    internal bool HadPointer { get; private set; }
    public bool IsPointerDown { get; private set; }
    public bool WentDown { get; private set; }
    public bool WentUp { get; private set; }

    /// <summary>Notches that the wheel was turned in this frame; positive away from the user.</summary>
    public float Wheel { get; private set; }

    /// <summary>Keys that were pressed and texts that were typed in this frame, in order.</summary>
    public IReadOnlyList<KeyPress> Keys => _keys;
    public IReadOnlyList<string> Texts => _texts;

    /// <summary>Text that an input method has not finished yet, such as a syllable of Korean.
    /// Text fields show it, but add it to their value only when it is finished.</summary>
    public string Unfinished { get; private set; } = "";

    public void MovePointer(Vector2 position) => PointerPosition = position;

    public void PressPointer(Vector2 position)
    {
        PointerPosition = position;
        IsPointerDown = WentDown = true;
    }

    public void ReleasePointer(Vector2 position)
    {
        PointerPosition = position;
        if (!IsPointerDown) return;
        IsPointerDown = false;
        WentUp = true;
    }

    /// <summary>Called when the pointer leaves the window, or the window loses the focus.
    /// Ends a press at a position where nothing lies, so it is no click.</summary>
    public void LosePointer()
    {
        ReleasePointer(_nowhere);
        HasPointer = false;
    }

    public void TurnWheel(float notches) => Wheel += notches;
    public void PressKey(Key key, KeyModifiers modifiers = KeyModifiers.None, bool isRepeat = false) => _keys.Add(new(key, modifiers, isRepeat));
    public void Type(string text) => _texts.Add(text);
    public void Compose(string unfinished) => Unfinished = unfinished;

    internal void EndFrame()
    {
        HadPointer = HasPointer;
        WentDown = WentUp = false;
        Wheel = 0;
        _keys.Clear();
        _texts.Clear();
    }
}
