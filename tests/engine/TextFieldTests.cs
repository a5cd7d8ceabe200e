namespace Korvo.Tests.Engine;

using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class TextFieldTests
{
    /// <summary>All keys of a case arrive in a single frame, as in a slow game.</summary>
    /// <param name="keys">The keys to press. What follows an apostrophe is typed as text.</param>
    /// <param name="expected">The text, with | for the caret or [] around the selection.</param>
    [Theory]
    [InlineData("Shift+Left Shift+Left", "iron swo[rd]")]
    [InlineData("Control+Shift+Left Control+C Home Control+V", "sword|iron sword")]
    [InlineData("Control+A Control+X Control+V Control+V", "iron swordiron s|")]
    [InlineData("Home Control+Shift+Right 'steel", "steel| sword")]
    [InlineData("Control+Shift+Left Left", "iron |sword")]
    [InlineData("Shift+Home Backspace Backspace Delete", "|")]
    [InlineData("Control+Backspace Home Control+Delete", "| ")]
    [InlineData("Control+C Control+V", "iron sworda b|")] // nothing is selected, so the clipboard stays
    [InlineData("'👍🏽 Shift+Left", "iron sword[👍🏽]")]
    [InlineData("'123456 Control+Shift+Left 'abcdefghijklmnop", "iron abcdefghijk|")]
    public void Keys_select_copy_and_paste_within_the_limit(string keys, string expected)
    {
        using var stage = new GameFixture();
        var field = stage.CreateUiObject("field", stage.Canvas).AddComponent<TextField>();
        field.Limit = 16;
        field.Text = "iron sword";
        Device.Clipboard = "a\r\nb\n";
        field.Focus();

        foreach (string stroke in keys.Split(' '))
        {
            if (stroke.StartsWith('\''))
            {
                Device.TypeText(stroke[1..]);
                continue;
            }
            var heldKeys = Array.ConvertAll(stroke.Split('+'), Enum.Parse<Key>);
            Array.ForEach(heldKeys, Device.PressKey);
            Array.ForEach(heldKeys, Device.ReleaseKey);
        }
        stage.Step();

        var (from, to) = field.Selection;
        string marked = from == to ? field.Text.Insert(from, "|") : field.Text.Insert(to, "]").Insert(from, "[");
        Assert.Equal(expected, marked);
        Assert.Empty(stage.Faults);
    }
}
