namespace Engine.Tests.Layout;

public class InputFieldTests : IDisposable
{
    readonly World world = new(1);
    readonly InputField field;
    readonly List<string> events = [];

    public InputFieldTests()
    {
        new Node(world, "camera").Add<Camera>();
        var screen = new Node(world, "screen");
        screen.Add<Canvas>();
        var node = new Node(world, "field", screen);
        node.AddRect().Size = new(400, 100);
        node.WorldPosition = new(500, 500);
        field = node.Add<InputField>();
        field.Changed += text => events.Add($"changed {text}");
        field.Submitted += text => events.Add($"submitted {text}");
        field.Focus();
    }

    public void Dispose() => world.Dispose();

    /// Words are keys or typed as they stand: "ab Left ^Home C+V" types ab, presses Left, Home with Shift and V with Control.
    void Type(string script)
    {
        foreach (var word in script.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var modifiers = word.StartsWith('^') ? KeyModifiers.Shift : word.StartsWith("C+") ? KeyModifiers.Control : KeyModifiers.None;
            if (Enum.TryParse<Key>(word.Replace("C+", "").TrimStart('^'), out var key) && (word.Length > 1)) world.Input.PressKey(key, modifiers);
            else world.Input.Type(word.Replace('_', ' '));
            world.Step(0.02f);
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
        Assert.Equal(expected, field.Value);
    }
    [Fact]
    public void Events_tell_of_every_change_and_of_Return()
    {
        Type("a b Return Left Left Backspace");
        field.Value = "ab";
        field.Value = "x";
        field.SetSilently("y");
        Assert.Equal(["changed a", "changed ab", "submitted ab", "changed x"], events);
    }

    [Fact]
    public void No_more_comes_in_than_the_limit_allows()
    {
        field.MaxLength = 4;
        world.App.Clipboard = "12\n3456";
        Type("ab C+V c");
        Assert.Equal("ab12", field.Value);
        Type("C+A C+V");
        Assert.Equal("1234", field.Value);
        field.Value = "abcdef";
        Assert.Equal("abcd", field.Value);
    }

    [Theory]
    [InlineData("ab Return cde Up x", "abx\ncde")]
    [InlineData("abc Return d Up Home Down x", "abc\nxd")]
    [InlineData("ab Return cd Home x End y", "ab\nxcdy")]
    [InlineData("ab Return cd Up End Delete", "abcd")]
    public void A_field_with_lines_is_walked_line_by_line(string script, string expected)
    {
        field.HasLines = true;
        field.Node.Rect!.Size = new(400, 300);
        Type(script);
        Assert.Equal(expected, field.Value);
    }

    [Fact]
    public void The_pointer_sets_the_caret_and_selects()
    {
        field.Value = "abcdef";
        field.Unfocus();
        world.Input.PressPointer(new(302, 500));
        Type("x");
        Assert.Equal("xabcdef", field.Value);

        world.Input.MovePointer(new(600, 500));
        world.Step(0.02f);
        world.Input.ReleasePointer(new(600, 500));
        Type("y");
        Assert.Equal("xy", field.Value);

        world.Input.PressPointer(new(600, 800));
        Type("z");
        Assert.Equal("xy", field.Value);
    }

    [Fact]
    public void Typing_replaces_a_selected_text_even_after_a_touch_beside_the_field()
    {
        (field.Value, field.KeepsFocus) = ("Clover", true);
        field.SelectAll();
        world.Input.PressPointer(new(600, 800));
        world.Step(0.02f);
        world.Input.ReleasePointer(new(600, 800));
        Type("N e l l");
        Assert.Equal("Nell", field.Value);
    }

    [Fact]
    public void Only_the_field_in_focus_gets_what_is_typed()
    {
        var other = new Node(world).Add<InputField>();
        other.Focus();
        Type("a");
        field.Focus();
        Type("b");
        field.Node.Active = false;
        Type("c");
        Assert.Equal(("b", "a"), (field.Value, other.Value));
        Assert.Null(InputField.Focused(world));
    }
}
