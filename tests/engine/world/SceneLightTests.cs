namespace Korvo.Tests.Engine.World;

using Korvo.Engine;

public sealed class SceneLightTests : IDisposable
{
    readonly Game _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Removing_a_blend_once_or_twice_restores_the_original_lighting()
    {
        var light = new SceneObject("Light").AddComponent<SceneLight>();
        light.SetBlend(source: light, Lighting.Dusk, amount: 0.5f); // Any component can be the source.
        Assert.NotEqual(light.Lighting, SceneLight.Current);

        // An amount of 0 removes the blend.
        light.SetBlend(light, Lighting.Dusk, amount: 0);
        Assert.Same(light.Lighting, SceneLight.Current);

        // Now there is none to remove. A new one with the amount 0 would create a copy of the lighting.
        light.SetBlend(light, Lighting.Dusk, amount: 0);
        Assert.Same(light.Lighting, SceneLight.Current);
    }
}
