/*
 * Tests whether the second of two quick presses counts as a click when the user may have aimed at
 * something that is gone by then. Each case arranges surfaces around a button, presses near its
 * right edge, changes the scene and presses again just inside that edge. The clicks the button has
 * received show whether the second press was taken.
 */
namespace Korvo.Tests.Engine;

using System.Numerics;
using Korvo.Engine;

/// <summary>Two quick presses within a few pixels, the second of them on a button.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class DoubleClickTests : IDisposable
{
    readonly GameFixture _fixture = new();

    public void Dispose() => _fixture.Dispose();

    [Theory]
    [InlineData("the scene beside it", true)]
    [InlineData("its neighbour", true)]
    [InlineData("a panel that disappears", true)]
    [InlineData("a panel on which the button appears", false)]
    [InlineData("a button over it that disappears", false)]
    [InlineData("the scene where the button appears", false)]
    public void The_second_click_is_ignored_only_if_the_first_changed_what_is_there(string first, bool isTaken)
    {
        int clicks = 0;
        var button = CreateSurface("button", 0);
        // The first press misses this button or comes while it is inactive, so a click counted
        // here stems from the second.
        button.AddComponent<Button>().Clicked += () => clicks++;
        // The first press is just outside the button's right edge or just inside, the second one always inside.
        var edge = GameFixture.GetCenter(button) + new Vector2(50, 0) * UiSpace.Scale;
        // The presses are at 2 pixels outside and 2 inside, thus 4 apart.
        var beside = new Vector2(2, 0);
        SceneObject other = null;
        switch (first)
        {
            case "its neighbour":
                CreateSurface("neighbour", 100).AddComponent<Button>();
                break;
            case "a panel that disappears":
                other = CreateSurface("panel", 50);
                break;
            case "a panel on which the button appears":
                CreateSurface("panel", 50);
                // Siblings that come later lie on top, so the button will appear over the panel.
                button.Transform.SetAsLastSibling();
                button.SetActive(false);
                // The first press now hits the same point as the second, where the button is still
                // hidden.
                beside = -beside;
                break;
            case "a button over it that disappears":
                other = CreateSurface("cover", 50);
                other.AddComponent<Button>();
                break;
            case "the scene where the button appears":
                button.SetActive(false);
                beside = -beside;
                break;
        }
        _fixture.Step(60);

        _fixture.Press(edge + beside);
        _fixture.Release();
        // The change comes between the presses, as if the first had caused it. Activating a button
        // that is already active leaves the other cases as they are.
        other?.SetActive(false);
        button.SetActive(true);
        _fixture.Step(6);
        _fixture.Press(edge - new Vector2(2, 0));
        _fixture.Release();

        Assert.Equal(isTaken, clicks == 1);
    }

    /// <summary>
    /// At 100 units of width, an offset of 50 covers the button's right half and 100 puts the
    /// surface right beside it.
    /// </summary>
    SceneObject CreateSurface(string name, float x)
    {
        var o = _fixture.CreateUiObject(name, _fixture.Canvas, x);
        o.AddComponent<Surface>();
        return o;
    }
}
