namespace Korvo.Tests.Engine.World;

using Korvo.ContentBuilder.Models;
using Korvo.Engine;

public sealed class BatchTests : IDisposable
{
    readonly Game _game = new();
    readonly VisibleThings _seen = new();
    readonly Camera _camera = new SceneObject("Camera").Add<Camera>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_dressed_figure_is_one_draw_and_follows_every_change()
    {
        var body = ModelCatalog.Make("hero_rogue").Build();
        body.Add<FigureBatch>();
        var helmet = ModelCatalog.Make("part_helm_knight").Build(body.Transform).GetDownFirst<MeshRenderer>();
        Assert.True(helmet.Bind(body));
        var sword = ModelCatalog.Make("item_sword").Build(body.FindBelow("RightHandWeapon").Transform).GetDownFirst<MeshRenderer>();

        _seen.Collect(_camera);
        var all = Assert.Single(_seen.Solid);
        Assert.Equal(body.GetDown<MeshRenderer>().Sum(r => r.Mesh.Vertices.Length), all.Mesh.Vertices.Length);

        sword.Object.SetActive(false);
        helmet.Material.SetFloat("_HotValue", 1);
        _seen.Collect(_camera);
        Assert.Equal(2, _seen.Solid.Count); // the hot helmet looks different
        Assert.DoesNotContain(_seen.Solid, g => g.Mesh.Vertices.Length >= all.Mesh.Vertices.Length);
    }

    [Fact]
    public void What_moves_or_is_chosen_leaves_the_scenery()
    {
        var town = ModelCatalog.Make("town_1").Build();
        var batch = town.Add<StaticBatch>();
        _seen.Collect(_camera);
        Assert.Empty(_seen.Solid);
        int whole = batch.Solids.Sum(m => m.Indices.Length);

        var forge = town.FindBelow("Forge");
        forge.SetLayerRecursively(Names.Layer("SelectedBuilding"));
        town.FindBelow("Hall").Transform.Position += System.Numerics.Vector3.UnitY;
        _seen.Collect(_camera);

        Assert.NotEmpty(_seen.Front);
        Assert.NotEmpty(_seen.Solid);
        int moved = _seen.Front.Concat(_seen.Solid).Where(g => !g.Mesh.IsHalo).Sum(g => g.Mesh.Indices.Length);
        Assert.Equal(whole, batch.Solids.Sum(m => m.Indices.Length) + moved);

        forge.SetLayerRecursively(Names.Default);
        _seen.Collect(_camera);
        Assert.Empty(_seen.Front);
    }
}
