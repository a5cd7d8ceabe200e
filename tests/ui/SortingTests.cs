namespace Korvo.Tests.UI;

using Korvo.Engine;
using Korvo.UI;

[Collection(nameof(OneClient))]
public sealed class SortingTests
{
    [Fact]
    public void Canvases_and_effects_follow_their_window()
    {
        using var stage = new InterfaceStage(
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
        View.Want("Shop");
        var shop = stage.Show("Shop");
        var front = shop.FindBelow("front").Get<Canvas>();
        var plain = shop.FindBelow("plain").Get<Canvas>();
        var sparks = shop.FindBelow("sparks");
        Assert.Equal(1, front.Order);

        int popups = DepthLevels.PopupWindow.SortingLayer();
        for (int times = 0; times < 2; times++)
            shop.Get<BaseWindow>().CorrectSortingLayer();
        Assert.Equal(popups, front.SortingLayer);
        Assert.Equal(303, front.Order);
        Assert.Equal(7, plain.Order);
        Assert.False(plain.Get<CanvasLayerSynchronizer>().IsSynced);
        Assert.Equal(
            [(popups, 303), (popups, 308)],
            sparks.GetDown<Renderer>().Select(r => (r.SortingLayer, r.SortingOrder))
        );

        View.Dismiss("Shop");
        Assert.False(sparks.ActiveSelf);
        Assert.True(shop.FindBelow("glow").ActiveSelf);
        View.Want("Shop");
        Assert.True(sparks.ActiveSelf);
    }
}
