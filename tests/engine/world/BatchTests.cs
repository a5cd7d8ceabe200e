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
        var body = SampleFigures.CreateModel("hero_5").Build();
        body.Add<FigureBatch>();
        var coat = SampleFigures.CreateModel("hero_3").Build(body.Transform).GetDownFirst<MeshRenderer>();
        Assert.True(coat.Bind(body));
        var sword = ModelCatalog
            .Make("item_sword")
            .Build(body.FindBelow("RightHandWeapon").Transform)
            .GetDownFirst<MeshRenderer>();

        _seen.Collect(_camera);
        var all = Assert.Single(_seen.Solid);
        Assert.Equal(body.GetDown<MeshRenderer>().Sum(r => r.Mesh.Vertices.Length), all.Mesh.Vertices.Length);

        sword.Object.SetActive(false);
        coat.Material.SetFloat("_HotValue", 1);
        _seen.Collect(_camera);
        Assert.Equal(2, _seen.Solid.Count); // the glowing coat is drawn separately
        Assert.DoesNotContain(_seen.Solid, g => g.Mesh.Vertices.Length >= all.Mesh.Vertices.Length);
    }

    [Fact]
    public void A_figure_is_joined_anew_for_a_morph_but_not_when_all_of_it_fades()
    {
        var body = SampleFigures.CreateModel("hero_5").Build();
        body.Add<FigureBatch>();
        var sword = ModelCatalog.Make("item_sword").Build(body.Transform).GetDownFirst<MeshRenderer>();
        sword.Mesh = sword.Mesh.WithMorph("long", v => v.Position * 10);
        _seen.Collect(_camera);
        var joined = _seen.Solid.Single().Mesh;

        foreach (var renderer in body.GetDown<Renderer>())
            renderer.Material.SetFloat("_Alpha", 0.5f);
        _seen.Collect(_camera);
        Assert.Same(joined, _seen.SeeThrough.Single().Mesh);

        sword.SetMorph(0, 100);
        _seen.Collect(_camera);
        Assert.Equal(sword.Mesh.Max.Y * 10, _seen.SeeThrough.Single().Mesh.Max.Y, 0.01f);
    }

    [Fact]
    public void Buildings_change_layer_move_and_go_at_no_cost_to_the_others()
    {
        _camera.Transform.Position = new(0, 60, 60);
        _camera.Transform.LookAt(default);
        var town = SampleTown.Build(1);
        (Mesh[] Meshes, int Shadows) Look()
        {
            _seen.Collect(_camera);
            return (
                [
                    .. _seen
                        .Scenery.Concat(_seen.Solid)
                        .Concat(_seen.Front)
                        .Select(g => g.Mesh)
                        .OrderBy(m => m.GetHashCode()),
                ],
                _seen.StillVersion
            );
        }
        var first = Look();
        Assert.All(_seen.Solid, group => Assert.True(group.Mesh.IsHalo, group.Mesh.Name));

        var forge = town.FindBelow("forge");
        forge.SetLayerRecursively(Names.Layer("SelectedBuilding"));
        Assert.Equal(first.Meshes, Look().Meshes);
        Assert.Equal(first.Shadows, Look().Shadows);
        Assert.Equal(forge.GetDown<MeshRenderer>().Length, _seen.Front.Count);

        var hall = town.FindBelow("townhall").Transform;
        hall.Position += System.Numerics.Vector3.UnitY;
        int withoutHall = Look().Shadows;
        hall.Position += System.Numerics.Vector3.UnitY;
        Assert.NotEqual(first.Shadows, withoutHall);
        Assert.Equal(withoutHall, Look().Shadows);

        forge.Destroy();
        Assert.NotEqual(withoutHall, Look().Shadows);
        Assert.ProperSubset(first.Meshes.ToHashSet(), Look().Meshes.ToHashSet());
    }
}
