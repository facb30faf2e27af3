namespace Engine.Tests.Layout;

public class InputFieldTests : IDisposable
{
    readonly World _world = new(1);
    readonly InputField _field;
    readonly List<string> _events = [];

    public InputFieldTests()
    {
        new Node(_world, "camera").Add<Camera>();
        var screen = new Node(_world, "screen");
        screen.Add<Canvas>();
        var node = new Node(_world, "field", screen);
        node.AddRect().Size = new(400, 100);
        node.WorldPosition = new(500, 500);
        _field = node.Add<InputField>();
        _field.Changed += text => _events.Add($"changed {text}");
        _field.Submitted += text => _events.Add($"submitted {text}");
        _field.Focus();
    }

    public void Dispose() => _world.Dispose();

    /// <summary>Types a script, whose words are keys or letters: "ab Left ^Home C+V" types ab, and presses Left,
    /// Home with Shift and V with Control.</summary>
    void Type(string script)
    {
        foreach (var word in script.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var modifiers = word.StartsWith('^') ? KeyModifiers.Shift : word.StartsWith("C+") ? KeyModifiers.Control : KeyModifiers.None;
            if (Enum.TryParse<Key>(word.Replace("C+", "").TrimStart('^'), out var key) && (word.Length > 1)) _world.Input.PressKey(key, modifiers);
            else _world.Input.Type(word.Replace('_', ' '));
            _world.Step(0.02f);
        }
    }

    [Theory]
    [InlineData("Nel Left l", "Nell")]
    [InlineData("abc Left Left Backspace d", "dbc")]
    [InlineData("abc Home Delete Right d", "bdc")]
    [InlineData("abc ^Left ^Left d", "ad")]
    [InlineData("abc Home ^End Backspace", "")]
    [InlineData("abc ^Home Right d", "abcd")]
    [InlineData("abc ^Home Left d", "dabc")]
    [InlineData("ab C+A C+C End C+V C+V", "ababab")]
    [InlineData("abc ^Left C+X Home C+V", "cab")]
    [InlineData("a👍🏽b Left Backspace", "ab")]
    [InlineData("a_b", "a b")]
    public void Typing_edits_the_text(string script, string expected)
    {
        Type(script);
        Assert.Equal(expected, _field.Value);
    }

    [Fact]
    public void Events_tell_of_every_change_and_of_Return()
    {
        Type("a b Return Left Left Backspace");
        _field.Value = "ab";
        _field.Value = "x";
        _field.SetSilently("y");
        Assert.Equal(["changed a", "changed ab", "submitted ab", "changed x"], _events);
    }

    [Fact]
    public void A_field_takes_no_more_letters_than_its_limit()
    {
        _field.MaxLength = 4;
        _world.App.Clipboard = "12\n3456";
        Type("ab C+V c");
        Assert.Equal("ab12", _field.Value);
        Type("C+A C+V");
        Assert.Equal("1234", _field.Value);
        _field.Value = "abcdef";
        Assert.Equal("abcd", _field.Value);
    }

    [Theory]
    [InlineData("ab Return cde Up x", "abx\ncde")]
    [InlineData("abc Return d Up Home Down x", "abc\nxd")]
    [InlineData("ab Return cd Home x End y", "ab\nxcdy")]
    [InlineData("ab Return cd Up End Delete", "abcd")]
    public void A_field_with_lines_is_walked_line_by_line(string script, string expected)
    {
        _field.HasLines = true;
        _field.Node.Rect!.Size = new(400, 300);
        Type(script);
        Assert.Equal(expected, _field.Value);
    }

    [Fact]
    public void The_pointer_sets_the_caret_and_selects()
    {
        _field.Value = "abcdef";
        _field.Unfocus();
        _world.Input.PressPointer(new(302, 500));
        Type("x");
        Assert.Equal("xabcdef", _field.Value);

        _world.Input.MovePointer(new(600, 500));
        _world.Step(0.02f);
        _world.Input.ReleasePointer(new(600, 500));
        Type("y");
        Assert.Equal("xy", _field.Value);

        _world.Input.PressPointer(new(600, 800));
        Type("z");
        Assert.Equal("xy", _field.Value);
    }

    [Fact]
    public void Typing_replaces_a_selected_text_even_after_a_touch_beside_the_field()
    {
        (_field.Value, _field.KeepsFocus) = ("Clover", true);
        _field.SelectAll();
        _world.Input.PressPointer(new(600, 800));
        _world.Step(0.02f);
        _world.Input.ReleasePointer(new(600, 800));
        Type("N e l l");
        Assert.Equal("Nell", _field.Value);
    }

    [Fact]
    public void Only_the_field_in_focus_gets_what_is_typed()
    {
        var other = new Node(_world).Add<InputField>();
        other.Focus();
        Type("a");
        _field.Focus();
        Type("b");
        _field.Node.Active = false;
        Type("c");
        Assert.Equal(("b", "a"), (_field.Value, other.Value));
        Assert.Null(InputField.Focused(_world));
    }
}
