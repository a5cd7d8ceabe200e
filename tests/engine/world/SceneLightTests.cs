namespace Korvo.Tests.Engine.World;

using Korvo.Engine;

public sealed class SceneLightTests : IDisposable
{
    readonly Game _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Removing_a_blend_restores_the_lighting_even_if_it_was_removed_before()
    {
        var light = new SceneObject("Light").AddComponent<SceneLight>();
        light.SetBlend(source: light, Lighting.Dusk, amount: 0.5f); // Any component can be the source.
        Assert.NotEqual(light.Lighting, SceneLight.Current);

        // An amount of 0 removes the blend.
        light.SetBlend(light, Lighting.Dusk, amount: 0);
        light.SetBlend(light, Lighting.Dusk, amount: 0);
        Assert.Same(light.Lighting, SceneLight.Current); // A leftover blend would create a copy.
    }
}
