namespace Korvo.Tests.Engine.World;

using Korvo.Engine;

public sealed class MaterialTests : IDisposable
{
    readonly Game _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Changing_Material_affects_a_single_renderer()
    {
        var shared = new Material("steel");
        shared.SetFloat("_HotValue", 0.5f);
        MeshRenderer one = new SceneObject("1").AddComponent<MeshRenderer>();
        MeshRenderer two = new SceneObject("2").AddComponent<MeshRenderer>();
        two.SharedMaterial = shared;
        one.SharedMaterial = shared;

        // The first use of Material replaces the shared material of this renderer by a copy.
        one.Material.SetFloat("_HotValue", 1);
        shared.SetFloat("_RimLightPower", 2);

        Assert.Equal(0.5f, two.SharedMaterial.GetFloat("_HotValue"));
        Assert.Equal(1, one.SharedMaterial.GetFloat("_HotValue"));
        Assert.False(one.Material.HasProperty("_RimLightPower"));
        Assert.NotEqual(one.Surface, two.Surface); // what is drawn
    }

    [Fact]
    public void Global_values_apply_only_where_a_material_sets_none()
    {
        Material plain = new("plain");
        Material own = new("own");
        own.SetFloat("_SnowEnable", 0);
        Material.SetGlobalFloat("_SnowEnable", 1);
        Material.SetGlobalFloat("_SnowValue", 0.7f);

        Assert.Equal(0.7f, plain.Surface.Snow.W); // the amount of snow
        Assert.Equal(0, own.Surface.Snow.W);

        Game.Clear(); // A restart of the game also removes the global values.
        Assert.Equal(Surface.Default, plain.Surface);
    }
}
