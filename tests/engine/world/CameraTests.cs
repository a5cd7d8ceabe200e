/*
 * Checks how Camera converts between the world and the screen, and which objects it selects for
 * drawing. The constructor sets up a simple view with round numbers, and the tests then change the
 * lens, the rotation or the masks before they ask for results. Conversions are checked against
 * known pixels, against their own inverse and against the matrices for the graphics card. The last
 * test goes through VisibleObjects, which applies the masks and the limits of the view.
 */
namespace Korvo.Tests.Engine.World;

using System.Numerics;
using Korvo.Engine;

public sealed class CameraTests : IDisposable
{
    const int ScreenWidth = 1600;
    const int ScreenHeight = 800;

    /// <summary>The distance of the camera from the origin, at which it looks.</summary>
    const float CameraDistance = 10;

    /// <summary>The value of <see cref="Camera.OrthographicHeight"/> for a perspective camera.</summary>
    const float Perspective = 0;

    readonly Game _game = new();
    readonly Camera _camera = new SceneObject("Camera").AddComponent<Camera>();

    public CameraTests()
    {
        Device.ReportSize(ScreenWidth, ScreenHeight);
        _camera.Transform.Position = new(0, 0, CameraDistance);
        // Without a rotation, the camera would look along the positive z axis, away from the
        // origin.
        _camera.Transform.LocalEuler = new(0, 180, 0);
        // Half of 90 degrees has a tangent of 1, so at a distance of 10 the view reaches 10 metres
        // up. The screen is 1600 / 800 = 2 times as wide as high, which gives 20 metres to the
        // side.
        _camera.Fov = 90;
    }

    public void Dispose() => _game.Dispose();

    static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 0.001f, $"expected {expected}, got {actual}");

    /// <summary>The camera looks from z = 10 to the origin. There, it sees 10 metres up and down, and 20 to each side.</summary>
    [Theory]
    [InlineData(0, 0, 0, ScreenWidth / 2, ScreenHeight / 2, CameraDistance)]
    [InlineData(0, 10, 0, ScreenWidth / 2, ScreenHeight, CameraDistance)] // at the upper edge
    [InlineData(20, 0, 0, ScreenWidth, ScreenHeight / 2, CameraDistance)] // at the right edge
    [InlineData(0, 0, 5, ScreenWidth / 2, ScreenHeight / 2, CameraDistance - 5)]
    [InlineData(0, 0, 12, ScreenWidth / 2, ScreenHeight / 2, CameraDistance - 12)] // behind the camera
    public void WorldToScreen_returns_the_pixel_position_and_distance(
        float x,
        float y,
        float z,
        float screenX,
        float screenY,
        float distance
    )
    {
        // The third value is measured along the view direction and keeps its sign: the point at z
        // = 12 gives 10 - 12 = -2.
        AssertNear(new(screenX, screenY, distance), _camera.WorldToScreen(new(x, y, z)));
    }

    [Theory]
    [InlineData(false, Perspective)]
    [InlineData(true, Perspective)]
    [InlineData(false, 10)]
    public void WorldToScreen_matches_ScreenToWorld_rays_and_the_graphics_card(bool fitsWidth, float orthographicHeight)
    {
        _camera.FitsWidth = fitsWidth;
        _camera.OrthographicHeight = orthographicHeight;
        _camera.LensShift = new(0.1f, -0.2f);
        // A rotation about all three axes reveals swapped axes or wrong signs, which a straight
        // view could hide.
        _camera.Transform.LocalEuler = new(35, 160, 10);
        var point = new Vector3(1, -2, 3);

        var screen = _camera.WorldToScreen(point);

        // The screen position includes the distance, so it determines a single point and can be
        // converted back.
        AssertNear(point, _camera.ScreenToWorld(screen));
        var ray = _camera.ScreenPointToRay(new(screen.X, screen.Y));
        // This is the place on the ray closest to the point. It equals the point only if the ray
        // passes through it.
        float distanceToPoint = Vector3.Dot(point - ray.Origin, ray.Direction);
        AssertNear(point, ray.GetPoint(distanceToPoint));

        // The graphics card must get the same result. It counts from -1 to 1 on both axes.
        var clip = Vector4.Transform(new Vector4(point, 1), _camera.View * _camera.Projection);
        // Dividing by W applies the perspective. On the other side, pixel 800 of 1600 becomes 0
        // and pixel 1600 becomes 1. The depth is left out of the comparison.
        AssertNear(
            new(screen.X / ScreenWidth * 2 - 1, screen.Y / ScreenHeight * 2 - 1, 0),
            new(clip.X / clip.W, clip.Y / clip.W, 0)
        );
    }

    /// <summary>The points are just inside and outside the edges of the view, as fractions of its size.</summary>
    [Theory]
    [InlineData(Perspective)]
    [InlineData(20)]
    public void A_camera_with_a_shifted_lens_sees_everything_inside_its_view(float orthographicHeight)
    {
        _camera.OrthographicHeight = orthographicHeight;
        _camera.LensShift = new(0.2f, -0.3f);

        foreach (float near in new[] { 0.02f, 0.98f })
        {
            Assert.True(CanSee(near, 0.5f) && CanSee(0.5f, near));
            // The value 0.02 is paired with -0.1 beyond the same edge, and 0.98 with 1.1, so the
            // two rounds cover all four edges.
            float outside = near < 0.5f ? -0.1f : 1.1f;
            Assert.False(CanSee(outside, 0.5f) || CanSee(0.5f, outside));
        }

        // In perspective, the view is 20 metres high at this distance, so -0.1 lies 2 metres below
        // it. The sphere of 0.1 metres does not reach back into the picture.
        bool CanSee(float x, float y) =>
            _camera.CanSee(_camera.ViewportToWorld(new(x, y, CameraDistance)), radius: 0.1f);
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
        _camera.FrontMask = LayerNames.GetMask("SelectedBuilding");

        var seen = new VisibleObjects();
        seen.Collect(_camera);

        // Only the first object is left here. The ghost is masked out, the selected building has
        // its own list, two objects are out of view, and the others are transparent or invisible.
        Assert.Equal(LayerNames.Default, Assert.Single(seen.Opaque).Layer);
        Assert.Equal(LayerNames.GetLayer("SelectedBuilding"), Assert.Single(seen.FrontObjects).Layer);
        // The camera is at z = 10, so these are 15 and 5 metres away. The object with an alpha of
        // 0 is missing from this list too.
        Assert.Equal([-5, 5], seen.Transparent.Select(g => g.BoundingSphere.Centre.Z)); // the furthest one first
    }
}
