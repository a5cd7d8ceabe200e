namespace Korvo.Tests.Engine.World;

using System.Numerics;
using Korvo.Engine;

public sealed class CameraTests : IDisposable
{
    readonly Game _game = new();
    readonly Camera _camera = new SceneObject("Camera").AddComponent<Camera>();

    public CameraTests()
    {
        Device.Resize(1600, 800);
        _camera.Transform.Position = new(0, 0, 10);
        _camera.Transform.LocalEuler = new(0, 180, 0);
        _camera.Fov = 90;
    }

    public void Dispose() => _game.Dispose();

    static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.001f, $"expected {expected}, got {actual}");

    [Theory]
    [InlineData(0, 0, 0, 800, 400, 10)]
    [InlineData(0, 10, 0, 800, 800, 10)] // up is up
    [InlineData(20, 0, 0, 1600, 400, 10)] // the camera looks along -z: +x is to the right
    [InlineData(0, 0, 5, 800, 400, 5)]
    [InlineData(0, 0, 12, 800, 400, -2)] // behind it
    public void WorldToScreen_returns_the_pixel_position_and_distance(
        float x,
        float y,
        float z,
        float screenX,
        float screenY,
        float distance
    )
    {
        AssertNear(new(screenX, screenY, distance), _camera.WorldToScreen(new(x, y, z)));
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 0)]
    [InlineData(false, 10)]
    public void WorldToScreen_matches_ScreenToWorld_rays_and_the_graphics_card(bool fitsWidth, float flatHeight)
    {
        _camera.FitsWidth = fitsWidth;
        _camera.OrthographicHeight = flatHeight;
        _camera.Transform.LocalEuler = new(35, 160, 10);
        var point = new Vector3(1, -2, 3);

        var screen = _camera.WorldToScreen(point);

        AssertNear(point, _camera.ScreenToWorld(screen));
        var ray = _camera.ScreenPointToRay(new(screen.X, screen.Y));
        float distanceToPoint = Vector3.Dot(point - ray.Origin, ray.Direction);
        AssertNear(point, ray.GetPoint(distanceToPoint));

        // The graphics card must get the same result. It counts from -1 to 1 on both axes.
        var clip = Vector4.Transform(new Vector4(point, 1), _camera.View * _camera.Projection);
        AssertNear(new(screen.X / 1600 * 2 - 1, screen.Y / 800 * 2 - 1, 0), new(clip.X / clip.W, clip.Y / clip.W, 0));
    }

    [Fact]
    public void A_camera_draws_only_what_it_can_see_and_selected_buildings_last()
    {
        var mesh = new Mesh("triangle", new Vertex[3], [0, 1, 2]);
        MeshRenderer Make(string layer, float z, float alpha = 1)
        {
            var renderer = new SceneObject(layer) { Layer = LayerNames.GetLayer(layer) }.AddComponent<MeshRenderer>();
            renderer.Mesh = mesh;
            renderer.Transform.Position = new(0, 0, z);
            if (alpha < 1)
                renderer.Material.SetColor("_BaseColor", new(1, 1, 1, alpha));
            return renderer;
        }
        Make("Default", 0);
        Make("BattleGhost", 0);
        Make("SelectedBuilding", 0);
        Make("Default", 5, alpha: 0.5f);
        Make("Default", -5, alpha: 0.5f);
        Make("Default", 0, alpha: 0); // invisible
        Make("Default", 50); // behind the camera
        Make("Default", 0).Transform.Position = new(40, 0, 0); // outside the picture
        _camera.CullingMask = ~LayerNames.GetMask("BattleGhost");

        var seen = new VisibleObjects();
        seen.Collect(_camera);

        Assert.Equal(LayerNames.Default, Assert.Single(seen.Opaque).Layer);
        Assert.Equal(LayerNames.GetLayer("SelectedBuilding"), Assert.Single(seen.FrontObjects).Layer);
        Assert.Equal([-5, 5], seen.Transparent.Select(g => g.BoundingSphere.Centre.Z)); // the furthest one first
    }
}
