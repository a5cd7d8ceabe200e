/*
 * Opens a window with seven bubbles whose homes partly overlap, and checks that the crowd moves
 * them apart, leaves fixed and free ones alone, and brings a bubble home when there is room again.
 */
namespace Korvo.Tests.UI;

using System.Numerics;
using Korvo.Engine;

[Collection(nameof(SingleClientCollection))]
public sealed class BubbleCrowdTests : BoundWindowFixture
{
    [Fact]
    public void Bubbles_of_neighbouring_citizens_do_not_overlap()
    {
        (string Name, int X, int Y, string Stays)[] bubbles =
        [
            ("house", 20, 30, "yes"),
            ("sign", -120, 30, "yes"),
            ("baker", 0, 0, "no"),
            ("smith", 10, 20, "no"),
            ("miller", -15, 10, "no"),
            ("far", 0, 220, "no"),
            ("duke", 60, 0, "no"),
        ];
        // The outer object is the citizen's place, without a size. The bubble hangs 48 above it,
        // so its AnchoredPosition shows how far it was pushed, wherever the citizen stands.
        var crowd = bubbles.Select(bubble =>
            $"<Object name='under {bubble.Name}' rect='center {bubble.X} {bubble.Y} 0x0'>"
            + $"<Object name='{bubble.Name}' is='CrowdedBubble' stays='{bubble.Stays}' rect='center 0 48 96x96'/></Object>"
        );
        OpenWindow($"<Object is='BubbleCrowd' rect='center 1000x600'>{string.Concat(crowd)}</Object>", Widgets);
        Fixture.Step(100);
        var rects = bubbles.Select(bubble => GetPart<RectTransform>(bubble.Name).GetBoundsIn(Window.Rect)).ToArray();
        // Comparing with the earlier ones only covers each pair once and never a bubble with
        // itself.
        for (int i = 0; i < rects.Length; i++)
            Assert.DoesNotContain(rects[..i], other => other.Overlaps(rects[i]));

        // Fixed bubbles stay in their place, and so does one that nothing overlaps there.
        var home = new Vector2(0, 48);
        Assert.All(["house", "sign", "far"], name => Assert.Equal(home, GetPart<RectTransform>(name).AnchoredPosition));

        // The smith walks away from the others, and his bubble returns to its place.
        GetPart<RectTransform>("under smith").AnchoredPosition = new(0, 500);
        Fixture.Step(100);
        Assert.Equal(home, GetPart<RectTransform>("smith").AnchoredPosition);
    }
}
