using System.Globalization;

namespace Engine;

/// <summary>A field to type in, as large as its node's rectangle. It draws its text itself.</summary>
public sealed partial class InputField : Drawable, IPointerDown, IDrag
{
    string _value = "";

    // The selection lies between these two, whichever comes first.
    int _caret, _anchor;

    public InputField() => TakesPointer = true;

    /// <summary>Largest number of characters; 0 sets no limit.</summary>
    public int MaxLength { get; set; }

    /// <summary>True if Return starts a new line instead of submitting.</summary>
    public bool HasLines { get; set; }

    /// <summary>Keeps the focus when the player touches something else: for the only field of a screen.</summary>
    public bool KeepsFocus { get; set; }

    /// <summary>Raised with the text after each change, also after one by code.</summary>
    public event Action<string>? Changed;

    /// <summary>Raised with the text when Return is pressed.</summary>
    public event Action<string>? Submitted;

    public string Value
    {
        get => _value;
        set
        {
            var before = _value;
            SetSilently(value);
            if (_value != before) Changed?.Invoke(_value);
        }
    }

    /// <summary>Sets the text without an event.</summary>
    public void SetSilently(string text)
    {
        _value = Shorten(text, 0);
        _caret = _anchor = _value.Length;
    }

    // ---- focus

    /// <summary>Returns the field that gets the typed letters, or null.</summary>
    public static InputField? Focused(World world) => world.Find<InputField>() is { IsActive: true } field ? field : null;

    public bool IsFocused => Focused(World) == this;

    /// <summary>On an inactive node, the field gets the focus when the node is switched on.</summary>
    public void Focus()
    {
        World.Set(this);
        _lastMove = World.Clock.RealNow;
    }

    /// <summary>Selects the whole text: what is typed next replaces it.</summary>
    public void SelectAll() => (_anchor, _caret) = (0, _value.Length);

    public void Unfocus()
    {
        if (World.Find<InputField>() == this) World.Set<InputField>(null);
    }

    protected override void OnDisable() => Unfocus();

    protected override void OnUpdate()
    {
        var input = World.Input;
        if (input.WentDown && World.Pointer.Over != this && !KeepsFocus) Unfocus();
        for (var i = 0; i < input.Texts.Count && IsFocused; i++) Insert(input.Texts[i]);
        for (var i = 0; i < input.Keys.Count && IsFocused; i++) Press(input.Keys[i]);
    }

    // ---- pointer

    public void OnPointerDown(PointerPress press)
    {
        Focus();
        MoveTo(CharacterAt(Node.ToLocal(press.Position)), false);
    }

    public void OnDrag(PointerPress press) => MoveTo(CharacterAt(Node.ToLocal(press.Position)), true);
    public void OnBeginDrag(PointerPress press) => OnDrag(press);
    public void OnEndDrag(PointerPress press) { }
    public void OnPointerUp(PointerPress press) { }

    // ---- editing

    (int From, int To) Selection => (Math.Min(_caret, _anchor), Math.Max(_caret, _anchor));
    string Selected => _value[Selection.From..Selection.To];

    /// <summary>Replaces the selection by a text.</summary>
    void Insert(string text)
    {
        var (from, to) = Selection;
        text = Shorten(string.Concat(text.Where(c => !char.IsControl(c) || (c == '\n' && HasLines))), _value.Length - (to - from));
        if (text == "" && from == to) return;
        _value = string.Concat(_value.AsSpan(0, from), text, _value.AsSpan(to));
        MoveTo(from + text.Length, false);
        Changed?.Invoke(_value);
    }

    /// <summary>Returns as much of the text as fits into `MaxLength` beside `others` other characters.</summary>
    string Shorten(string text, int others)
    {
        var length = MaxLength > 0 ? Math.Clamp(MaxLength - others, 0, text.Length) : text.Length;
        // Some signs take two characters: don't cut one in half.
        if (length < text.Length && length > 0 && char.IsHighSurrogate(text[length - 1])) length--;
        return text[..length];
    }

    void Press(KeyPress press)
    {
        var selects = press.Modifiers.HasFlag(KeyModifiers.Shift);
        if (press.Modifiers.HasFlag(KeyModifiers.Control))
        {
            PressWithControl(press.Key);
            return;
        }
        switch (press.Key)
        {
            case Key.Left: MoveTo(_caret != _anchor && !selects ? Selection.From : Before(_caret), selects); break;
            case Key.Right: MoveTo(_caret != _anchor && !selects ? Selection.To : After(_caret), selects); break;
            case Key.Up when HasLines: MoveTo(CharacterAbove(1), selects); break;
            case Key.Down when HasLines: MoveTo(CharacterAbove(-1), selects); break;
            case Key.Home: MoveTo(_value.AsSpan(0, _caret).LastIndexOf('\n') + 1, selects); break;
            case Key.End: MoveTo(_caret + (_value + '\n').AsSpan(_caret).IndexOf('\n'), selects); break;
            case Key.Backspace: Erase(Before(_caret)); break;
            case Key.Delete: Erase(After(_caret)); break;
            case Key.Return when HasLines: Insert("\n"); break;
            case Key.Return: Submitted?.Invoke(_value); break;
        }
    }

    void PressWithControl(Key key)
    {
        switch (key)
        {
            case Key.A: SelectAll(); break;
            case Key.C or Key.X when _caret != _anchor:
                World.App.Clipboard = Selected;
                if (key == Key.X) Insert("");
                break;
            case Key.V: Insert(World.App.Clipboard); break;
        }
    }

    void MoveTo(int character, bool selects)
    {
        _caret = character;
        if (!selects) _anchor = _caret;
        _lastMove = World.Clock.RealNow;
    }

    /// <summary>Deletes the selection, or else the text between the caret and `other`.</summary>
    void Erase(int other)
    {
        if (_caret == _anchor) _anchor = other;
        Insert("");
    }

    // A letter may consist of several characters, such as one with an accent: the caret moves over all of them.
    int After(int at) => at + StringInfo.GetNextTextElementLength(_value.AsSpan(at));

    int Before(int at)
    {
        var start = 0;
        while (start < at && After(start) < at) start = After(start);
        return start;
    }
}
