/*
 * Drives a text field and the label, caret, hint and selection boxes around it, and checks what a
 * player would see. Two of the tests build a canvas with a field of known size, send keys, text
 * and pointer input through the static PlayerInput, and run a game frame before they read
 * positions. The hover test calls the pointer handlers itself and needs no frame. Positions are
 * compared with what the label reports for the same character, so few pixel values of a font are
 * written down here.
 */
namespace Korvo.Tests.Engine;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Classes of one xUnit collection do not run in parallel. These tests need that, because UiTheme
/// and PlayerInput are static.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public class FieldTextTests
{
    static SceneObject CreateChild(SceneObject parent, float width, float height)
    {
        // Without a parent, the object gets a null transform as its parent instead of causing an
        // exception.
        var o = new SceneObject("", parent?.Transform, true);
        o.Rect.SizeDelta = new(width, height);
        return o;
    }

    [Fact]
    public void Hovering_does_not_change_the_opacity_of_the_hint()
    {
        using var game = new Game();
        UiTheme.Load();
        var o = new SceneObject("field", isUi: true);
        var field = o.AddComponent<TextField>();
        var hint = o.AddComponent<Label>(); // Its appearance follows the state of the field.
        hint.Style = UiTheme.FindStyle("field-hint");
        const float opacity = 0.67f; // as the style defines it
        Assert.Equal(opacity, hint.Color.A, 0.01f);

        field.OnPointerEnter(null);
        Assert.Equal(ControlState.Hover, field.State);
        Assert.Equal(opacity, hint.Color.A, 0.01f);

        field.OnPointerExit(null);
        Assert.Equal(ControlState.Normal, field.State);
        Assert.Equal(opacity, hint.Color.A, 0.01f);
    }

    [Fact]
    public void A_long_text_wraps_to_the_next_line()
    {
        using var game = new Game();
        UiTheme.Load();
        var canvas = new SceneObject("canvas", isUi: true);
        canvas.AddComponent<Canvas>();
        var o = CreateChild(canvas, 300, 100);
        var field = o.AddComponent<TextField>();
        var looks = o.AddComponent<FieldText>();
        looks.Wraps = true;
        looks.Text = CreateChild(o, 0, 0).AddComponent<Label>();
        looks.Caret = CreateChild(o, 4, 30).AddComponent<Box>();
        looks.Selection = CreateChild(o, 0, 30).AddComponent<Box>();
        Step();
        field.Focus();
        // At a width of 300 this must fill at least three lines, since line numbers start at 0 and
        // 2 is the lowest one accepted below.
        PlayerInput.TypeText("eins zwei drei vier fünf sechs sieben acht neun zehn elf zwölf dreizehn");
        Step();
        var (x, line) = looks.Text.GetCaretPosition(field.Caret);
        Assert.InRange(line, 2, 9);
        Assert.InRange(GetCaretY(), -100, 0);

        // Turning a character into a position and back must give the same character, on the first
        // line as well as on later ones.
        foreach (int at in new[] { 0, 7, 20, 40 })
        {
            (x, line) = looks.Text.GetCaretPosition(at);
            Assert.Equal(at, looks.Text.GetCharacterIndex(x, line));
        }
        PlayerInput.PressKey(Key.Up);
        Step();
        Assert.Equal(
            looks.Text.GetCaretPosition(field.Text.Length).Line - 1,
            looks.Text.GetCaretPosition(field.Caret).Line
        );
        // The line was at most 9 and one Up is already spent, so the last of these nine presses
        // happens on the first line at the latest. There, Up moves the caret to the start of the
        // text.
        for (int i = 0; i < 9; i++)
            PlayerInput.PressKey(Key.Up);
        Step();
        Assert.Equal(0, field.Caret);
        Assert.InRange(GetCaretY(), -looks.Text.LineHeight, 0);

        field.Select(0, field.Text.Length);
        Step();
        Assert.Equal(
            looks.Text.GetCaretPosition(field.Text.Length).Line + 1,
            o.GetComponentsInChildren<Box>().Count(box => box != looks.Caret && box.Object.ActiveInHierarchy)
        );

        float GetCaretY() => looks.Caret.Object.Rect.AnchoredPosition.Y;

        void Step() => game.Step(TimeSpan.FromMilliseconds(16));
    }

    [Fact]
    public void The_caret_follows_the_typed_text_and_stays_visible()
    {
        using var game = new Game();
        var canvas = new SceneObject("canvas", isUi: true);
        canvas.AddComponent<Canvas>();
        var o = CreateChild(canvas, 200, 50);
        var field = o.AddComponent<TextField>();
        var looks = o.AddComponent<FieldText>();
        looks.Text = CreateChild(o, 0, 0).AddComponent<Label>();
        looks.Hint = CreateChild(o, 200, 50).AddComponent<Label>();
        looks.Caret = CreateChild(o, 4, 30).AddComponent<Box>();
        Step();
        Assert.False(looks.Caret.Object.ActiveSelf);

        field.Focus();
        PlayerInput.TypeText("iiii");
        Step();
        Assert.Equal("iiii", looks.Text.Text);
        Assert.False(looks.Hint.Object.ActiveSelf);
        Assert.True(looks.Caret.Object.ActiveSelf);
        float end = GetCaretX();
        Assert.Equal(looks.Text.PreferredSize.X, end, 2f);

        PlayerInput.PressKey(Key.Home);
        Step();
        Assert.Equal(0, GetCaretX(), 0.1f);

        // The four letters are equally wide, so the middle lies between the second and the third.
        Click(end / 2);
        Assert.Equal(2, field.Caret);
        Assert.Equal("", field.SelectedText);
        // A second click at the same place, one frame later, counts as a double click and selects
        // the word.
        Click(end / 2);
        Assert.Equal("iiii", field.SelectedText);

        PlayerInput.PressKey(Key.End);
        PlayerInput.TypeText(new string('m', 40));
        Step();
        // The field is 200 wide and the caret 4, so 196 is the last place where it is fully
        // visible. The text has to move left to make room.
        Assert.Equal(196, GetCaretX(), 2f);
        Assert.True(looks.Text.Object.Rect.AnchoredPosition.X < -400);

        // Subtracts half the caret's width, which turns the position of its centre into that of
        // its left edge.
        float GetCaretX() => looks.Caret.Object.Rect.AnchoredPosition.X - 2;

        void Click(float x)
        {
            // The caller counts from the left edge, but the field's origin is in its middle: 0
            // becomes -100 in a field 200 wide.
            PlayerInput.MovePointer(UiSpace.ToScreen(o.Transform.ToWorld(new Vector3(x - 100, 0, 0))));
            PlayerInput.PressPointer();
            PlayerInput.ReleasePointer();
            Step();
        }

        void Step() => game.Step(TimeSpan.FromMilliseconds(16));
    }
}
