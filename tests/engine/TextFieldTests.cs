/*
 * Tests TextField with simulated keys and the clipboard. The constructor creates a focused field
 * that contains "iron sword". PressKeys then turns a short script into input and runs one frame,
 * and GetMarkedText shows the text with its caret or selection, so that a whole result fits into
 * one string.
 */
namespace Korvo.Tests.Engine;

using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class TextFieldTests : IDisposable
{
    readonly GameFixture _fixture = new();
    readonly TextField _field;

    public TextFieldTests()
    {
        _field = _fixture.CreateUiObject("field", _fixture.Canvas).AddComponent<TextField>();
        _field.Text = "iron sword";
        // The tests rely on the caret being at the end of the text after this.
        _field.Focus();
    }

    public void Dispose() => _fixture.Dispose();

    /// <param name="keys">See <see cref="PressKeys"/>.</param>
    /// <param name="expected">See <see cref="GetMarkedText"/>.</param>
    [Theory]
    [InlineData("Shift+Left Shift+Left", "iron swo[rd]")]
    [InlineData("Control+Shift+Left Control+C Home Control+V", "sword|iron sword")]
    [InlineData("Control+A Control+X Control+V Control+V", "iron swordiron sword|")]
    [InlineData("Home Control+Shift+Right 'steel", "steel| sword")]
    [InlineData("Control+Shift+Left Left", "iron |sword")]
    [InlineData("Shift+Home Backspace Backspace Delete", "|")]
    [InlineData("Control+Backspace Home Control+Delete", "| ")]
    [InlineData("'👍🏽 Shift+Left", "iron sword[👍🏽]")]
    [InlineData("Control+A 'אבג Right 'ד", "אבד|ג")] // The previous letter is on the right.
    public void Keys_move_the_caret_and_select_copy_and_delete_text(string keys, string expected)
    {
        // "Control+Shift+Left Control+C Home Control+V", for example, selects and copies "sword",
        // goes to the start and pastes it there. An emoji with a skin tone consists of several
        // chars but is selected with one key.
        PressKeys(keys);
        Assert.Equal(expected, GetMarkedText());
    }

    [Fact]
    public void Copying_without_a_selection_leaves_the_clipboard_as_it_was()
    {
        Device.Clipboard = "axe";
        PressKeys("Control+C");
        Assert.Equal("axe", Device.Clipboard);
    }

    [Fact]
    public void Pasted_line_breaks_become_spaces_except_at_the_end()
    {
        Device.Clipboard = "a\r\nb\n";
        // The break inside, two chars long, becomes one space, and the one at the end disappears.
        PressKeys("Control+A Control+V");
        Assert.Equal("a b|", GetMarkedText());
    }

    [Theory]
    [InlineData("'12345", "iron sword123|")]
    [InlineData("Control+V", "iron sword123|")]
    [InlineData("Control+A Control+X Control+V Control+V", "iron swordiro|")]
    [InlineData("Control+Shift+Left '123456789", "iron 12345678|")] // The word "sword" is replaced, which frees 5 letters.
    [InlineData("'123 Control+Shift+Left 'abcdefghi", "iron abcdefgh|")] // The same in a full field.
    public void Only_as_much_is_typed_or_pasted_as_the_limit_allows(string keys, string expected)
    {
        // The limit is 13 for a text of 10. Of "12345" only "123" fits, and a second paste of
        // "iron sword" is cut to "iro".
        _field.Limit = "iron sword".Length + 3;
        Device.Clipboard = "12345";

        PressKeys(keys);

        Assert.Equal(expected, GetMarkedText());
    }

    [Theory]
    [InlineData("Dawnkeeper", "Sir Dawn|!")]
    [InlineData("A\r\nB", "Sir A B|!")] // The line break becomes a single space, so this fits.
    [InlineData("A\r\nBCDE", "Sir A BC|!")]
    [InlineData("😀😀😀😀😀", "Sir 😀😀😀😀|!")]
    public void Text_pasted_in_the_middle_is_cut_at_the_limit(string pasted, string expected)
    {
        _field.Text = "Sir !";
        // Leaves room for 4 more characters before the "!". An emoji counts as one although it
        // takes two chars, so four of the five fit.
        _field.Limit = "Sir !".Length + 4;
        Device.Clipboard = pasted;

        PressKeys("End Left Control+V");

        Assert.Equal(expected, GetMarkedText());
    }

    /// <summary>The text, with | for the caret or [] around the selection.</summary>
    string GetMarkedText()
    {
        var (from, to) = _field.Selection;
        // The closing bracket goes in first. The other order would move the text and make the
        // second index wrong by one.
        return from == to ? _field.Text.Insert(from, "|") : _field.Text.Insert(to, "]").Insert(from, "[");
    }

    /// <summary>Presses keys, all in a single frame, as in a slow game. What follows an apostrophe is typed as text.</summary>
    void PressKeys(string keys)
    {
        // Spaces separate the strokes, so typed text cannot contain one.
        foreach (string stroke in keys.Split(' '))
        {
            if (stroke.StartsWith('\''))
            {
                PlayerInput.TypeText(stroke[1..]);
                continue;
            }
            // The parts are names of Key values, and an unknown name throws. They are pressed from
            // left to right, so modifiers come first and are held when the last key goes down.
            var heldKeys = Array.ConvertAll(stroke.Split('+'), Enum.Parse<Key>);
            Array.ForEach(heldKeys, PlayerInput.PressKey);
            Array.ForEach(heldKeys, PlayerInput.ReleaseKey);
        }
        // The only frame for the whole script, so the field has to handle all strokes in their
        // order within it.
        _fixture.Step();
        Assert.Empty(_fixture.Faults);
    }
}
