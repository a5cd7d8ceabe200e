/*
 * Shows a window built from an in-memory template and checks the sorting orders that
 * CorrectSortingLayer gives to the canvases and particle effects inside it. The window adds its
 * depth offset to a canvas that overrides sorting, and the effects below that canvas build on the
 * result. The last steps hide and show the window again to see which effects are switched off
 * meanwhile.
 */
namespace Korvo.Tests.UI;

using Korvo.Engine;
using Korvo.UI;

[Collection(nameof(SingleClientCollection))]
public sealed class SortingTests
{
    [Fact]
    public void Canvases_and_effects_use_the_sorting_order_of_their_window()
    {
        using var stage = new InterfaceFixture(
            new MemoryContent(
                (
                    "Shop.xml",
                    """
                    <Object is="Canvas View BaseWindow" depth="PopupWindow" depthOffset="300" disableWhenHidden="no">
                      <Canvas name="front" is="CanvasLayerSynchronizer" overrideSorting="yes" order="1" offset="2">
                        <Object name="sparks" is="FxLayerSynchronizer"><ParticleSystem/><ParticleSystem sortingOrder="5" active="no"/></Object>
                      </Canvas>
                      <Canvas name="plain" is="CanvasLayerSynchronizer" order="7"><Object name="glow" is="FxLayerSynchronizer" stays="yes"/></Canvas>
                    </Object>
                    """
                )
            ),
            null
        );
        View.RequestShow("Shop");
        var shop = stage.ShowTemplate("Shop");
        var front = shop.FindDescendant("front").GetComponent<Canvas>();
        var plain = shop.FindDescendant("plain").GetComponent<Canvas>();
        var sparks = shop.FindDescendant("sparks");
        // Before the correction, the canvas has only its own order of 1, without the 300 of the
        // window or its offset of 2.
        Assert.Equal(1, front.Order);

        // The second call must not add the offsets again.
        for (int times = 0; times < 2; times++)
            shop.GetComponent<BaseWindow>().CorrectSortingLayer();

        int popups = DepthLevels.PopupWindow.SortingLayer();
        const int FrontOrder = 300 + 1 + 2; // The offset of the window, and the order and the offset of the canvas.
        Assert.Equal(popups, front.SortingLayer);
        Assert.Equal(FrontOrder, front.Order);
        // Each effect adds its own sortingOrder to that of the canvas: the first stays at 303, and
        // the second, with 5, gets 308. The second is inactive and must be corrected too, or it
        // would be drawn at the wrong depth once activated.
        Assert.Equal(
            [(popups, FrontOrder), (popups, FrontOrder + 5)],
            sparks.GetComponentsInChildren<Renderer>().Select(r => (r.SortingLayer, r.SortingOrder))
        );

        // A canvas without its own sorting stays as it is.
        Assert.Equal(7, plain.Order);
        Assert.False(plain.GetComponent<CanvasLayerSynchronizer>().IsSynced);

        // Hiding switches off "sparks" but leaves "glow" active, because only "glow" has
        // stays="yes". Showing the window must then switch "sparks" on again.
        View.RequestHide("Shop");
        Assert.False(sparks.ActiveSelf);
        Assert.True(shop.FindDescendant("glow").ActiveSelf);
        View.RequestShow("Shop");
        Assert.True(sparks.ActiveSelf);
    }
}
