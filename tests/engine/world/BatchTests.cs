/*
 * Checks how VisibleObjects sorts and joins what a camera draws, for single figures with a
 * FigureBatch and for a whole town. A test builds a scene, lets the shared _seen collect it,
 * changes one thing and collects again. The lists in _seen describe the latest call of Collect, so
 * a change shows up only after another one. CountDrawnVertices does that call itself, so a test
 * can read _seen.Opaque right after it.
 */
namespace Korvo.Tests.Engine.World;

using Korvo.ContentBuilder.Models;
using Korvo.Engine;

public sealed class BatchTests : IDisposable
{
    readonly Game _game = new();
    readonly VisibleObjects _seen = new();
    /// <summary>
    /// Field initializers run from top to bottom, so the game exists before this first scene object
    /// is created.
    /// </summary>
    readonly Camera _camera = new SceneObject("Camera").AddComponent<Camera>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_figure_and_its_equipment_are_drawn_as_one_mesh()
    {
        var (figure, _, _) = CreateFigure();

        _seen.Collect(_camera);

        var drawn = Assert.Single(_seen.Opaque).Mesh;
        // The coat and the sword were built below the figure, so the sum includes them as well as
        // the body.
        int verticesOfAllParts = figure.GetComponentsInChildren<MeshRenderer>().Sum(part => part.Mesh.Vertices.Length);
        Assert.Equal(verticesOfAllParts, drawn.Vertices.Length);
    }

    [Fact]
    public void A_hidden_part_of_a_figure_is_not_drawn()
    {
        var (_, _, sword) = CreateFigure();
        int withSword = CountDrawnVertices();

        sword.Object.SetActive(false);

        Assert.Equal(withSword - sword.Mesh.Vertices.Length, CountDrawnVertices());
    }

    [Fact]
    public void A_glowing_part_of_a_figure_is_drawn_separately()
    {
        var (_, coat, sword) = CreateFigure();
        int total = CountDrawnVertices();

        coat.Material.SetFloat("_HotValue", 1);

        // The coat now differs from the other parts, so it gets a group of its own. The parts are
        // only divided differently, so the total stays the same.
        Assert.Equal(total, CountDrawnVertices());
        Assert.Equal(2, _seen.Opaque.Count);
        Assert.Single(_seen.Opaque, group => group.Mesh.Vertices.Length == coat.Mesh.Vertices.Length);

        // Another part can be hidden at the same time.
        sword.Object.SetActive(false);
        // This call also collects again. The next line depends on it, because it reads the new
        // groups.
        Assert.Equal(total - sword.Mesh.Vertices.Length, CountDrawnVertices());
        Assert.Equal(2, _seen.Opaque.Count);
    }

    static (SceneObject Figure, MeshRenderer Coat, MeshRenderer Sword) CreateFigure()
    {
        var figure = SampleFigures.CreateModel("hero_5").Build();
        figure.AddComponent<FigureBatch>();

        // The coat is the body of another hero. It moves with the bones of this one.
        var coat = SampleFigures.CreateModel("hero_3").Build(figure.Transform).GetComponentInChildren<MeshRenderer>();
        // If the bones did not match, the tests would fail here and not later with a puzzling
        // number of vertices.
        Assert.True(coat.TryBindBones(figure));

        var hand = figure.FindDescendant("RightHandWeapon").Transform;
        var sword = ModelCatalog.CreateModel("item_sword").Build(hand).GetComponentInChildren<MeshRenderer>();
        return (figure, coat, sword);
    }

    int CountDrawnVertices()
    {
        _seen.Collect(_camera);
        return _seen.Opaque.Sum(group => group.Mesh.Vertices.Length);
    }

    [Fact]
    public void A_morph_rebuilds_the_mesh_of_a_figure_but_fading_does_not()
    {
        var body = SampleFigures.CreateModel("hero_5").Build();
        body.AddComponent<FigureBatch>();
        var sword = ModelCatalog.CreateModel("item_sword").Build(body.Transform).GetComponentInChildren<MeshRenderer>();
        // At full weight, the morph puts each vertex at ten times its position. Its weight is
        // still zero in the first collection, so "joined" has the sword at normal length.
        sword.Mesh = sword.Mesh.WithMorph("long", v => v.Position * 10);
        _seen.Collect(_camera);
        var joined = _seen.Opaque.Single().Mesh;

        // All parts get the same alpha, so they still fit into one group, which moves from Opaque
        // to Transparent. Assert.Same compares references, so even an equal but rebuilt mesh would
        // fail.
        foreach (var renderer in body.GetComponentsInChildren<Renderer>())
            renderer.Material.SetFloat("_Alpha", 0.5f);
        _seen.Collect(_camera);
        Assert.Same(joined, _seen.Transparent.Single().Mesh);

        // The sword becomes ten times as long, and so the highest part of the figure.
        sword.SetMorphWeight(0, 100);
        _seen.Collect(_camera);
        Assert.Equal(sword.Mesh.Max.Y * 10, _seen.Transparent.Single().Mesh.Max.Y, 0.01f);
    }

    [Fact]
    public void Changing_one_building_does_not_rebuild_the_meshes_of_the_others()
    {
        _camera.Transform.Position = new(0, 60, 60);
        _camera.Transform.LookAt(default);
        var town = SampleTown.BuildTown(1);
        (Mesh[] Meshes, int Shadows) CollectVisible()
        {
            // The three lists are merged and sorted by hash code, so that a mesh which only moves
            // from one list to another does not change the result.
            _seen.Collect(_camera);
            return (
                [
                    .. _seen
                        .StillScenery.Concat(_seen.Opaque)
                        .Concat(_seen.FrontObjects)
                        .Select(g => g.Mesh)
                        .OrderBy(m => m.GetHashCode()),
                ],
                _seen.AllStillSceneryHash
            );
        }
        var first = CollectVisible();
        Assert.All(_seen.Opaque, group => Assert.True(group.Mesh.IsHalo, group.Mesh.Name));

        var forge = town.FindDescendant("forge");
        forge.SetLayerRecursively(LayerNames.GetLayer("SelectedBuilding"));
        _camera.FrontMask = LayerNames.GetMask("SelectedBuilding");
        // The forge only changes its layer. Its meshes move to FrontObjects, but remain the same
        // instances, and the hash of the still scenery keeps its value.
        Assert.Equal(first.Meshes, CollectVisible().Meshes);
        Assert.Equal(first.Shadows, CollectVisible().Shadows);
        Assert.Equal(forge.GetComponentsInChildren<MeshRenderer>().Length, _seen.FrontObjects.Count);

        var hall = town.FindDescendant("townhall").Transform;
        hall.Position += System.Numerics.Vector3.UnitY;
        // The first move changes the hash, and the second one does not: once the hall has moved,
        // its position no longer counts.
        int withoutHall = CollectVisible().Shadows;
        hall.Position += System.Numerics.Vector3.UnitY;
        Assert.NotEqual(first.Shadows, withoutHall);
        Assert.Equal(withoutHall, CollectVisible().Shadows);

        forge.Destroy();
        Assert.NotEqual(withoutHall, CollectVisible().Shadows);
        // The first argument is the larger set. Each mesh that is left was there at the beginning,
        // even those of the moved hall, and at least one is gone.
        Assert.ProperSubset(first.Meshes.ToHashSet(), CollectVisible().Meshes.ToHashSet());
    }
}
