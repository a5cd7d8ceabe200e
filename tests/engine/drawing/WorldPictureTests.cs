/*
 * Renders small scenes of sprites, meshes, models and panels, and checks the result by sampled
 * colours, by counts of triangles or draw calls, or by comparing whole pictures. A test builds its
 * scene from the helpers here and in the fixture, runs frames with Step, and takes a picture with
 * CaptureFrame. Points in the world are turned into pixels by GetColorAt, whereas points in
 * windows are read with GetPixel. Comparisons byte for byte need a scene at rest, so tests let new
 * objects settle or step with zero seconds first. Faults that the fixture has gathered fail the
 * test at the end.
 */
namespace Korvo.Tests.Engine;

using System.Numerics;
using System.Text;
using Korvo.Engine;
using SkiaSharp;
using static RenderingFixture;

/// <summary>Draws everything that the world can show, and saves pictures in artifacts/pictures/engine.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class WorldPictureTests : IDisposable
{
    /// <summary>A picture that is red in the upper left quarter, blue in the upper right, and empty below.</summary>
    static Sprite CreatePictureWithRedBlueTop() =>
        CreateSvg("""<rect width="50" height="50" fill="#f00"/><rect x="50" width="50" height="50" fill="#00f"/>""");

    /// <summary>
    /// xUnit creates a new instance of this class for each test case, so each one starts with its
    /// own fixture.
    /// </summary>
    readonly RenderingFixture _fixture = new();

    public void Dispose()
    {
        _fixture.Dispose();
        // Checked after the fixture is disposed, so faults that arise while it shuts down count as
        // well. A test that provokes a fault has to clear the list itself.
        Assert.Empty(_fixture.Faults);
    }

    /// <summary>
    /// The shapes are drawn in a square of 100 x 100 units with y pointing down, so a shape with y
    /// below 50 lies in the upper half.
    /// </summary>
    static Sprite CreateSvg(string shapes) =>
        Sprite.Load(
            "test",
            Encoding.UTF8.GetBytes($"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100">{shapes}</svg>""")
        );

    /// <summary>Adds a flat object that turns its front to the camera.</summary>
    static T AddFlatObject<T>(float x, float y = 0)
        where T : Component, new()
    {
        var o = new SceneObject(typeof(T).Name);
        o.Transform.Position = new(x, y, 0);
        o.Transform.LocalEuler = new(0, 180, 0);
        return o.AddComponent<T>();
    }

    /// <summary>
    /// A channel must lead by more than 80, so shading and smoothed edges do not matter. Red has to
    /// lead both other channels, blue only red: (200, 50, 50) is "red", (0, 255, 255) is "blue",
    /// and white, grey and black have "no hue".
    /// </summary>
    static string GetHue(SKColor c)
    {
        if (c.Red > c.Blue + 80 && c.Red > c.Green + 80)
            return "red";
        return c.Blue > c.Red + 80 ? "blue" : "no hue";
    }

    /// <summary>
    /// Ranges from 0 to 765 and ignores alpha, so limits in the tests refer to the sum of three
    /// channels.
    /// </summary>
    static int GetBrightness(SKColor c) => c.Red + c.Green + c.Blue;

    [Fact]
    public void Sprites_and_textures_are_drawn_the_right_way_round()
    {
        const float spriteX = -1;
        const float meshX = 1;
        AddFlatObject<SpriteRenderer>(spriteX).Sprite = CreatePictureWithRedBlueTop();
        var mesh = AddFlatObject<MeshRenderer>(meshX);
        mesh.Mesh = Mesh.Quad;
        mesh.Material.SetTexture("_BaseMap", CreatePictureWithRedBlueTop());

        using var picture = _fixture.CaptureFrame("textures");
        // The sprite and the mesh take different paths to the screen but must show the same
        // picture. A mirrored one would swap red and blue, and one upside down would have its hues
        // below.
        foreach (float x in new[] { spriteX, meshX })
        {
            Assert.Equal(["red", "blue"], GetUpperHues(picture, x));
            Assert.Equal(["no hue", "no hue"], GetLowerHues(picture, x));
        }
    }

    [Fact]
    public void A_pattern_dyes_the_opaque_part_of_its_texture_unless_inverted()
    {
        var shield = AddFlatObject<MeshRenderer>(x: 0);
        const byte firstTint = 1;
        // Mesh.Quad is shared with other tests. The vertices are therefore copied with the new
        // pattern number and put into a mesh of their own.
        var vertices = Mesh.Quad.Vertices.Select(v => v with { Pattern = firstTint });
        shield.Mesh = new("shield", [.. vertices], Mesh.Quad.Indices)
        {
            Tints = [new("_Dye", new Vector3(0, 0, 1))], // blue
        };

        // Texture A is for the left half of the shield, and B for the right half. Only B is inverted.
        var opaqueOnTop = CreatePictureWithRedBlueTop(); // Its colours do not matter.
        const float invertsA = 0;
        const float invertsB = 1;
        shield.Material.SetTexture("_HeraldicTextureA", opaqueOnTop);
        shield.Material.SetTexture("_HeraldicTextureB", opaqueOnTop);
        // The first number belongs to texture A and the second to B.
        shield.Material.SetVector("_InvertAndUVSetup", new(invertsA, invertsB, 1, 1));

        // So the left half is dyed on top, and the right half at the bottom.
        using var picture = _fixture.CaptureFrame("pattern");
        // The upper left of the texture is red, yet blue is expected there: the texture only
        // decides where the dye goes, and the tint gives the colour.
        Assert.Equal(["blue", "no hue"], GetUpperHues(picture, x: 0));
        Assert.Equal(["no hue", "blue"], GetLowerHues(picture, x: 0));
    }

    /// <summary>The hues in the upper left and the upper right quarter of the object at this place.</summary>
    string[] GetUpperHues(SKBitmap picture, float x) => GetHues(picture, x, y: 0.25f);

    string[] GetLowerHues(SKBitmap picture, float x) => GetHues(picture, x, y: -0.25f);

    /// <summary>
    /// Samples the middle of two quarters of an object one metre wide. For x = -1 these are -1.25
    /// and -0.75, far enough from the edges that smoothing there has no effect.
    /// </summary>
    string[] GetHues(SKBitmap picture, float x, float y) =>
        [
            GetHue(_fixture.GetColorAt(picture, new(x - 0.25f, y, 0))),
            GetHue(_fixture.GetColorAt(picture, new(x + 0.25f, y, 0))),
        ];

    [Fact]
    public void Morphs_are_drawn_and_follow_their_weights()
    {
        const float ground = -0.8f;
        const float tallHeight = 1.8f;
        var chests = new[] { -1.6f, 0, 1.6f }
            .Select(x => AddModel("item_chest", new(x, ground, 0)).GetComponentInChildren<MeshRenderer>())
            .ToArray();
        var mesh = chests[0].Mesh;
        // Scales the highest vertex to 1.8 metres. A mesh 0.9 metres high would get a factor of 2.
        float stretch = tallHeight / mesh.Max.Y;
        var tall = mesh.WithMorph("tall", v => v.Position with { Y = v.Position.Y * stretch });
        foreach (var chest in chests)
            chest.Mesh = tall;

        // The second chest grows, too, but has partly shrunk again when the picture is taken.
        chests[1].SetMorphWeight(0, 100);
        _fixture.Step();
        chests[1].SetMorphWeight(0, 40);
        chests[2].SetMorphWeight(0, 100);

        using var picture = _fixture.CaptureFrame("morphs");
        var background = picture.GetPixel(0, 0);
        // This is 1.5 metres above the ground. A chest 0.9 metres high would reach 0.9 + 0.4 * 0.9
        // = 1.26 metres with a weight of 40, which is still below the sampled point.
        const float justBelowTop = ground + tallHeight - 0.3f;
        bool IsTall(Renderer chest) =>
            _fixture.GetColorAt(picture, chest.Transform.Position with { Y = justBelowTop }) != background;
        Assert.Equal([false, false, true], chests.Select(IsTall));
    }

    [Fact]
    public void Sampled_animation_clips_are_drawn_in_the_world_and_in_windows()
    {
        // Each track lists pairs of time and value. Both clips grow from 0.4 to full size within a
        // second; besides, one fades in and the other turns from blue to red.
        var clips = AnimationFile
            .Read(
                """
                clip world 1
                  this.scale 0 0.4, 1 1 linear
                  this.alpha 0 0.2, 1 1 linear
                clip window 1
                  this.scale 0 0.4, 1 1 linear
                  this.color 0 #0000FF, 1 #FF0000 linear
                """,
                "test.anim"
            )
            .Clips;
        // Puts the object into the state of the clip at the given time. The clip is not played, so
        // the picture does not depend on how many frames have run.
        void Sample(Component thing, string clip, float time)
        {
            var player = thing.Object.AddComponent<ClipPlayer>();
            player.AddClip(clips[clip], clip);
            player.Sample(clip, time);
        }
        // Places -1, 0 and 1 show the clips at 0, 0.5 and 1 seconds, from left to right. The
        // middle ones only appear in the saved picture.
        for (int place = -1; place <= 1; place++)
        {
            var sprite = AddFlatObject<SpriteRenderer>(1.5f * place, 0.6f);
            var image = _fixture.AddPanel<Image>(500 * place, -270, 300, 300);
            sprite.Sprite = CreateSvg("""<circle cx="50" cy="50" r="50" fill="#f00"/>""");
            image.Sprite = CreateSvg("""<circle cx="50" cy="50" r="50" fill="#fff"/>""");
            Sample(sprite, "world", (place + 1) / 2f);
            Sample(image, "window", (place + 1) / 2f);
        }

        using var picture = _fixture.CaptureFrame("clips");
        // At time 0 the left sprite has an alpha of 0.2, too faint for its red to lead by 80.
        Assert.Equal(
            ["no hue", "red"],
            new[] { -1.5f, 1.5f }.Select(x => GetHue(_fixture.GetColorAt(picture, new(x, 0.6f, 0))))
        );
        // A panel unit is half a pixel here, so the images have their centres at 250 pixels and a
        // full radius of 75. The points at 190 are 60 pixels from a centre: outside the left
        // circle, whose radius is 0.4 * 75 = 30, but inside the right one.
        Assert.Equal(
            ["blue", "red", "no hue", "red"],
            new[] { -250, 250, -190, 190 }.Select(x => GetHue(picture.GetPixel(Width / 2 + x, Height / 2 + 135)))
        );
    }

    [Fact]
    public void The_safe_area_leaves_the_unsafe_edges_free()
    {
        var safe = _fixture.AddPanel<SafeArea>(0, 0, 0, 0);
        var panel = _fixture.AddPanel<Box>(0, 0, 0, 0, safe.Object);
        panel.Style = UiTheme.FindStyle("window");
        panel.Object.Rect.FillParent();
        // The inset of 120 applies to the left edge. The point at 80 lies in the free strip and
        // the one at 160 in the panel, which otherwise fills its parent.
        Device.SafeAreaInsets = new(120, 0, 0, 0);
        _fixture.Step();
        using var picture = _fixture.CaptureFrame("safe area");
        // The insets are static and would shift the panels of later tests. They are reset before
        // the checks, so a failed check does not leave them behind.
        Device.SafeAreaInsets = default;
        var background = picture.GetPixel(0, 0);
        Assert.Equal(background, picture.GetPixel(80, Height / 2));
        Assert.NotEqual(background, picture.GetPixel(160, Height / 2));
    }

    [Fact]
    public void A_disposed_texture_is_logged_once_and_its_surface_stays_plain()
    {
        var surface = AddFlatObject<MeshRenderer>(x: 0);
        surface.Mesh = Mesh.Quad;
        using var plain = _fixture.CaptureFrame("missing texture");

        var texture = CreatePictureWithRedBlueTop();
        surface.Material.SetTexture("_BaseMap", texture);
        // Disposed after it was assigned, so the material still refers to it when the next frames
        // are drawn.
        texture.Dispose();
        _fixture.Step(3);

        using var picture = _fixture.CaptureFrame("missing texture");
        Assert.Equal(plain.Bytes, picture.Bytes);
        // Several frames have met the disposed texture by now, so a single entry shows that the
        // fault is not repeated in each of them.
        Assert.Contains("texture", Assert.Single(_fixture.Faults));
        _fixture.Faults.Clear(); // Dispose expects that there are no others.
    }

    [Fact]
    public void A_line_follows_its_points_and_ends_where_its_alpha_does()
    {
        AddDarkFloor();
        // The points lie 2 cm above the floor, so that the floor does not hide the line.
        var line = new SceneObject("Line").AddComponent<LineRenderer>();
        line.Width = 0.25f;
        line.Color = new(1, 0, 0);

        // Three parts of 2 metres each: to the right, towards the camera, and to the right again.
        line.SetPoints(new(-4, 0.02f, -1), new(-2, 0.02f, -1), new(-2, 0.02f, 1), new(0, 0.02f, 1));
        // The line fades in at its start. After 5 of the 6 metres, in the middle of the last part, it ends.
        line.SetAlphaKeys(
            new(Alpha: 0, Position: 0),
            new(Alpha: 1, Position: 0.1f),
            new(Alpha: 1, Position: 5 / 6f),
            new(Alpha: 0, Position: 5.1f / 6)
        );

        using var picture = _fixture.CaptureFrame("line");
        string GetHueAt(float x, float z) => GetHue(_fixture.GetColorAt(picture, new(x, 0, z)));
        // The first three points are 1, 3 and 4.5 metres along the line, where it is opaque. The
        // last is at 5.5 metres, or 0.92 of the length, behind the end of the fade at 5.1 / 6 =
        // 0.85.
        Assert.Equal("red", GetHueAt(x: -3, z: -1));
        Assert.Equal("red", GetHueAt(x: -2, z: 0));
        Assert.Equal("red", GetHueAt(x: -1.5f, z: 1));
        Assert.Equal("no hue", GetHueAt(x: -0.5f, z: 1)); // the grey floor
    }

    [Fact]
    public void A_torch_lights_nearby_objects()
    {
        AddDarkFloor();
        AddModel("item_chest", new(2.8f, 0, -1)); // only for the saved picture
        const float range = 3.79f;
        // The first three numbers are the place and the last is the range. The far point at x = -3
        // is 5 metres away, so the light does not reach it.
        Material.SetGlobalVector("_CharacterPos", new(2, 0, 0, range)); // the bearer of the torch

        using var picture = _fixture.CaptureFrame("torch");
        int near = GetBrightness(_fixture.GetColorAt(picture, new(2, 0, 0)));
        int far = GetBrightness(_fixture.GetColorAt(picture, new(-3, 0, 0)));
        Assert.True(near > far + 100);
    }

    /// <summary>Adds a floor without sunlight, seen from above.</summary>
    void AddDarkFloor()
    {
        _fixture.MoveCamera(new(0, 9, 7), default);
        new SceneObject("Light").AddComponent<SceneLight>().Lighting = Lighting.Dusk with { Sun = default };
        var floor = AddFlatObject<MeshRenderer>(0);
        floor.Mesh = Mesh.Quad;
        // Replaces the upright position that AddFlatObject gives, so that the square lies flat
        // with its front up. It then measures 30 x 30 metres.
        floor.Transform.LocalEuler = new(90, 0, 0);
        floor.Transform.LocalScale = new(30);
        // Equal channels give "no hue", so a hue on the floor can only come from what a test adds.
        floor.Material.SetColor("_BaseColor", new(0.6f, 0.6f, 0.6f));
    }

    /// <summary>
    /// The pictures build on each other: the town by day, under a dark veil with the town hall in
    /// front of it, the same at rest, and with snow instead of the veil. What one step switches on,
    /// a later one has to switch off if it would disturb the comparison.
    /// </summary>
    [Fact]
    public void The_overlay_does_not_darken_a_selected_building_and_snow_follows_its_texture()
    {
        _fixture.MoveCamera(new(0, 22.5f, 31), new(0, 0.6f, 0.4f));
        var town = SampleTown.BuildTown(1);
        var hall = town.FindDescendant("townhall");
        var roof = hall.Transform.Position + 2 * Vector3.UnitY;
        using var day = _fixture.CaptureFrame("town");

        // As a child of the camera, the veil stays one metre in front of it and covers the view.
        // It is black with an alpha of 0.75, and unlit, so the lighting does not change it.
        var veil = new SceneObject("Veil", _fixture.Camera.Transform).AddComponent<MeshRenderer>();
        veil.Mesh = Mesh.Quad;
        veil.Transform.LocalPosition = Vector3.UnitZ;
        veil.Transform.LocalScale = new(3);
        veil.Material.Shader = Shader.Unlit;
        veil.Material.SetColor("_BaseColor", new(0, 0, 0, 0.75f));
        hall.SetLayerRecursively(LayerNames.GetLayer("SelectedBuilding"));
        // The layer alone is not enough: the camera draws the building over the veil because this
        // mask names its layer.
        _fixture.Camera.FrontMask = LayerNames.GetMask("SelectedBuilding");
        using var chosen = _fixture.CaptureFrame("town with a chosen building");
        // Allows a difference of 30 out of 765. Under the veil the roof would lose far more.
        Assert.Equal(
            GetBrightness(_fixture.GetColorAt(day, roof)),
            GetBrightness(_fixture.GetColorAt(chosen, roof)),
            30.0
        );
        // This point shows ordinary scenery. A plain blend leaves a quarter of its brightness, for
        // example 75 of 300, so the limit of a third has some room.
        Assert.True(GetBrightness(chosen.GetPixel(40, 500)) < GetBrightness(day.GetPixel(40, 500)) / 3);

        int triangles = _fixture.Painter.Triangles;
        _fixture.Camera.IsDimmed = true;
        // No time passes, so moving things look the same in both pictures and the comparison shows
        // the effect of dimming alone.
        _fixture.Step(2, seconds: 0);
        using var resting = _fixture.CaptureFrame("town at rest behind a chosen building");
        // At least one triangle must remain, because the chosen building is still drawn, but the
        // town behind it must cost less than before.
        Assert.InRange(_fixture.Painter.Triangles, 1, triangles / 2);
        // Counts bytes, not pixels: up to 100 colour channels may differ by more than 8.
        Assert.InRange(
            chosen.Bytes.Zip(resting.Bytes, (a, b) => Math.Abs(a - b)).Count(difference => difference > 8),
            0,
            100
        );

        // The veil and the dimming have to go, or the snow could not be compared with the picture
        // by day.
        veil.Enabled = false;
        _fixture.Camera.IsDimmed = false;
        Material.SetGlobalFloat("_SnowEnable", 1);
        Material.SetGlobalFloat("_SnowValue", 1);
        using var white = _fixture.CaptureFrame("snow");
        Material.SetGlobalTexture("_SnowTexture", CreateSvg("""<circle cx="50" cy="50" r="44" fill="#fff"/>"""));
        using var patchy = _fixture.CaptureFrame("snow in patches");
        // Snow in patches must be brighter than none and darker than full snow. The range includes
        // its ends, so adding and subtracting 1 rules out equal sums.
        Assert.InRange(
            patchy.Pixels.Sum(GetBrightness),
            day.Pixels.Sum(GetBrightness) + 1,
            white.Pixels.Sum(GetBrightness) - 1
        );
    }

    [Fact]
    public void A_rendered_picture_can_be_saved_as_PNG()
    {
        AddFlatObject<SpriteRenderer>(x: 0).Sprite = CreatePictureWithRedBlueTop();
        var hero = AddModel("hero_10", new(0.9f, -1.2f, 0.5f)).Transform;

        byte[] png = TakePhoto(width: 256, height: 200);

        using var photo = SKBitmap.Decode(png);
        Assert.Equal(256, photo.Width);
        Assert.Equal(200, photo.Height);

        // The sprite in the middle is red and blue above, and transparent below.
        SKColor GetColorFromCentre(int right, int up) => photo.GetPixel(256 / 2 + right, 200 / 2 - up);
        Assert.Equal(SKColors.Red, GetColorFromCentre(right: -16, up: 15));
        Assert.Equal(SKColors.Blue, GetColorFromCentre(right: 16, up: 15));
        Assert.Equal(0, GetColorFromCentre(right: -16, up: -15).Alpha);

        // The hero stands to the right of the sprite. His hips are one metre above his feet.
        var hips = _fixture.Camera.WorldToScreen(hero.Position + Vector3.UnitY);
        // The result of WorldToScreen counts from the bottom, the picture from the top. It fits
        // the photo because the camera still draws into the texture of 256 x 200. The background
        // is transparent, so an alpha of 255 proves that the hero is there.
        Assert.Equal(255, photo.GetPixel((int)hips.X, 200 - (int)hips.Y).Alpha);
    }

    [Fact]
    public void A_saved_photo_can_be_shown_in_a_window()
    {
        AddFlatObject<SpriteRenderer>(x: 0).Sprite = CreatePictureWithRedBlueTop();
        byte[] png = TakePhoto(width: 256, height: 200);

        // The panel is four times as large as the photo in both directions, so the photo is not
        // distorted.
        _fixture.AddPanel<RawImage>(0, 0, 1024, 800).Texture = Sprite.Load("photo", png);

        // The sprite is in the middle of the window. Its upper half is red on the left, and blue on the right.
        using var picture = _fixture.CaptureFrame("photograph");
        // TakePhoto leaves the camera disabled, so these colours come from the panel and not from
        // the sprite in the world behind it.
        Assert.Equal("red", GetHue(picture.GetPixel(Width / 2 - 20, Height / 2 - 20)));
        Assert.Equal("blue", GetHue(picture.GetPixel(Width / 2 + 20, Height / 2 - 20)));
    }

    /// <summary>Lets the camera draw into a PNG file instead of the window, without a background.</summary>
    byte[] TakePhoto(int width, int height)
    {
        // The target and the transparent background must be set before Render. Afterwards the
        // camera stays disabled and keeps its target.
        _fixture.Camera.TargetTexture = new(width, height);
        _fixture.Camera.Background = default;
        _fixture.Camera.Enabled = false; // so that it only draws now
        _fixture.Camera.Render();
        return _fixture.Camera.TargetTexture.ToSprite("photo").ToPng();
    }

    [Fact]
    public void A_model_in_a_window_is_redrawn_only_when_it_visibly_changes()
    {
        _fixture.AddPanel<Box>(500, 0, 760, 900).Style = UiTheme.FindStyle("window");
        var view = _fixture.AddPanel<ModelView>(500, 0, 600, 800);
        // As a child of the view, the hero is drawn into the view's texture and not into the
        // world.
        var hero = AddModel("hero_10", parent: view.Transform);
        // The sparks lie over the view but are not its children. They move in each frame and must
        // not cause the model to be redrawn.
        var sparks = _fixture.AddPanel<ParticleSystem>(500, -300, 500, 0);
        sparks.Rate = 20;
        sparks.Speed = new(0, 300, 0);
        sparks.StartSize = 60;
        sparks.EndSize = 30;
        sparks.Spin = 90;
        sparks.Picture = UiTheme.GetPicture("star");
        _fixture.Step(30);
        using var picture = _fixture.CaptureFrame("model and particles in a window");
        Assert.Equal(picture.GetPixel(0, 0), _fixture.GetColorAt(picture, new(0, 0.9f, 0))); // not in the world
        var texture = (RenderTexture)view.Texture;
        // The view measures 600 x 800 units, and the window has half a pixel for each.
        Assert.Equal(300, texture.Width);
        Assert.Equal(400, texture.Height);
        // More than 30 frames have passed, but the model was drawn just once.
        Assert.Equal(1, texture.Version);

        // Returns how often the change made the view draw. Two frames run, so a result of 1 also
        // means that the second frame did not draw again.
        int CountDrawn(Action change)
        {
            int before = texture.Version;
            change();
            _fixture.Step(2);
            return texture.Version - before;
        }
        // Moving the view takes the hero along, so its picture stays the same and is only shown
        // elsewhere.
        Assert.Equal(0, CountDrawn(() => view.Transform.Position -= Vector3.UnitX));
        Assert.Equal(1, CountDrawn(() => hero.Transform.Rotate(new(0, 30, 0))));
        Assert.Equal(1, CountDrawn(() => hero.GetComponentInChildren<Renderer>().Material.SetFloat("_HotValue", 1)));
        // Far outside the window, the view puts off its redraw: hiding the hero there costs
        // nothing, and the one redraw follows when the view comes back.
        view.Transform.Position += 100 * Vector3.UnitX;
        Assert.Equal(0, CountDrawn(() => hero.SetLayerRecursively(LayerNames.GetLayer("Invisible"))));
        Assert.Equal(1, CountDrawn(() => view.Transform.Position = default));
        // The late redraw must also have erased the hero, so no pixel may keep any alpha.
        using var empty = SKBitmap.Decode(texture.ToSprite("empty").ToPng());
        Assert.All(empty.Pixels, pixel => Assert.Equal(0, pixel.Alpha));
    }

    [Fact]
    public void A_rehearsal_draws_its_four_samples_and_then_removes_itself()
    {
        using var before = _fixture.CaptureFrame("before a rehearsal");

        // Components are created at the end of the batch. By then, the rehearsal needs its picture and its view.
        Lifecycle.BeginBatch();
        var rehearsal = _fixture.AddPanel<Rehearsal>(0, 0, 500, 500);
        rehearsal.Picture = CreatePictureWithRedBlueTop();
        rehearsal.View = _fixture.AddPanel<ModelView>(0, 0, 500, 500, rehearsal.Object);
        Lifecycle.EndBatch();

        // Each sample is a square of another material.
        var samples = rehearsal.View.Object.GetComponentsInChildren<Renderer>();
        Assert.Equal(4, samples.Select(sample => sample.Surface).Distinct().Count());

        // It draws them for some frames, so that the shaders of their materials are compiled.
        _fixture.Step();
        const int trianglesPerSquare = 2;
        // Four squares of two triangles make at least 8. Other things in the frame may add to
        // them.
        Assert.True(_fixture.Painter.Triangles >= 4 * trianglesPerSquare);
        _fixture.Step(5);
        // A component converts to false once it is destroyed, so this checks that the rehearsal
        // has removed itself.
        Assert.False(rehearsal);
        using var after = _fixture.CaptureFrame("after a rehearsal");
        Assert.Equal(before.Bytes, after.Bytes);
    }

    [Fact]
    public void A_moving_hero_leaves_no_shadows_behind_on_cached_scenery()
    {
        // Objects below a StaticBatch count as scenery that is kept between frames. The hero
        // stands outside it and may move freely.
        AddModel("stage", parent: new SceneObject("Town").AddComponent<StaticBatch>().Transform);
        _fixture.MoveCamera(new(0, 6, 12), default);
        var hero = AddModel("hero_10", new(-1.5f, 0, 2)).Transform;
        using var before = _fixture.CaptureFrame("shadows");
        // The last place equals the first, so both pictures must agree. A shadow left at 0 or 1.5
        // would show as a difference.
        foreach (float x in new[] { 0, 1.5f, -1.5f })
        {
            hero.Position = hero.Position with { X = x };
            _fixture.Step(5, seconds: 0); // shadows on cached scenery are updated within some frames
        }
        using var after = _fixture.CaptureFrame("shadows");
        Assert.Equal(before.Bytes, after.Bytes);
    }

    [Fact]
    public void Cached_scenery_looks_the_same_as_scenery_drawn_every_frame()
    {
        _fixture.MoveCamera(new(0, 22.5f, 31), new(0, 0.6f, 0.4f));
        var town = SampleTown.BuildTown(2);
        var hero = AddModel("hero_10", new(0, 0, 6)).Transform;
        var light = new SceneObject("Light").AddComponent<SceneLight>();
        // Returns the triangles of the last frame only. With 0 frames it merely switches the cache
        // on or off.
        int CountDrawn(bool keepsScenery, int frames = 1)
        {
            _fixture.Painter.CachesScenery = keepsScenery;
            _fixture.Step(frames);
            return _fixture.Painter.Triangles;
        }
        // Five frames give the cache time to fill. After that, a frame may cost at most three
        // quarters of one that draws everything.
        Assert.InRange(CountDrawn(true, 5), 1, CountDrawn(false) * 3 / 4);

        AssertSame(() => _fixture.Camera.Transform.Position += Vector3.UnitX);
        AssertSame(() => light.Lighting = Lighting.Dusk);
        AssertSame(() => town.FindDescendant("forge").Transform.Position += 2 * Vector3.UnitZ);
        AssertSame(town.FindDescendant("mine").Destroy);
        var hall = town.FindDescendant("townhall");
        _fixture.Camera.FrontMask = LayerNames.GetMask("SelectedBuilding");
        // The list is made before the first change, so its second entry is still the old layer:
        // the hall moves to the front and then back.
        foreach (int layer in (int[])[LayerNames.GetLayer("SelectedBuilding"), hall.Layer])
            AssertSame(() => hall.SetLayerRecursively(layer));

        // Shadows, waves and trees are updated one strip after the other.
        AssertSame(() => hero.Position += 2 * Vector3.UnitX, frames: 5);

        // Fills the cache, makes the change, and takes a picture with the cache and one without
        // it. The scene stands still in between, so a difference means that the cache kept
        // something outdated. With one frame, the change has to be visible at once.
        void AssertSame(Action change, int frames = 1)
        {
            CountDrawn(true, 5);
            change();
            _fixture.Step(frames - 1, 0);
            using var kept = _fixture.CaptureFrame("kept scenery");
            CountDrawn(false, 0);
            using var anew = _fixture.CaptureFrame("scenery drawn anew");
            Assert.Equal(anew.Bytes, kept.Bytes);
        }
    }

    [Fact]
    public void Behind_a_full_screen_overlay_people_stand_still()
    {
        var hero = AddModel("hero_10", new(0, -1, 0));
        AddOverlay().Object.Rect.FillParent(); // The hero can be seen through it.
        // Lets the overlay pass its first frames, in which the world is treated differently,
        // before the picture for the comparison is taken.
        _fixture.Step(3);
        using var before = _fixture.CaptureFrame("paused world");

        hero.Transform.Position += Vector3.UnitX;
        using var after = _fixture.CaptureFrame("paused world after a step of the hero");
        Assert.Equal(before.Bytes, after.Bytes);

        // Shows that the step was large enough to be seen: without the pause, the same scene gives
        // another picture.
        _fixture.Camera.PausesWhenCovered = false;
        using var moving = _fixture.CaptureFrame("moving world");
        Assert.NotEqual(before.Bytes, moving.Bytes);
    }

    /// <summary>The world can be seen through the overlay, as a picture in which people stand still.</summary>
    [Fact]
    public void Behind_a_full_screen_overlay_only_camera_and_building_changes_redraw_the_world()
    {
        // Buildings are told from people by this parent: a model added below it redraws the world,
        // while the hero outside it does not.
        var buildings = new SceneObject("Town").AddComponent<StaticBatch>().Transform;
        var hero = AddModel("hero_10", new(0, -1, 0));
        AddOverlay().Object.Rect.FillParent();
        _fixture.Step(3);

        Assert.False(IsWorldDrawnInNextFrame());

        hero.Transform.Position += Vector3.UnitX;
        Assert.False(IsWorldDrawnInNextFrame());

        _fixture.Camera.Fov++;
        // The new view is drawn in one frame, and the next one must rest again, so the pause
        // survives the change.
        Assert.True(IsWorldDrawnInNextFrame());
        Assert.False(IsWorldDrawnInNextFrame());

        AddModel("forge_model_1", parent: buildings);
        Assert.True(IsWorldDrawnInNextFrame());
        Assert.False(IsWorldDrawnInNextFrame());
    }

    [Fact]
    public void An_overlay_pauses_the_world_only_if_it_is_large_and_opaque_and_the_camera_allows_it()
    {
        AddModel("hero_10", new(0, -1, 0));
        var overlay = AddOverlay(); // It covers only a part of the window.
        _fixture.Step(); // The first frame always draws the world.
        Assert.True(IsWorldDrawnInNextFrame());

        overlay.Object.Rect.FillParent();
        _fixture.Step(); // While an overlay fades in, the world is paused in any case.
        Assert.False(IsWorldDrawnInNextFrame());

        // The world is drawn again although the overlay still covers the window, because it is now
        // too transparent.
        overlay.RenderAlpha = 0.3f;
        Assert.True(IsWorldDrawnInNextFrame());

        overlay.RenderAlpha = 1;
        _fixture.Step();
        Assert.False(IsWorldDrawnInNextFrame());

        // The overlay is large and opaque at this point, so the camera's setting alone decides.
        _fixture.Camera.PausesWhenCovered = false;
        Assert.True(IsWorldDrawnInNextFrame());
    }

    /// <summary>
    /// Runs a frame itself, so two calls in a row ask about two successive frames.
    /// </summary>
    bool IsWorldDrawnInNextFrame()
    {
        _fixture.Step();
        return _fixture.Painter.DrawCalls > 0;
    }

    /// <summary>Adds a panel that darkens the middle of the window.</summary>
    Box AddOverlay()
    {
        // It has the full height of 1080 but only 1000 of the 1920 units in width, so it does not
        // cover the window until a test lets it fill its parent.
        var overlay = _fixture.AddPanel<Box>(0, 0, 1000, 1080);
        overlay.Style = UiTheme.FindStyle("dim");
        return overlay;
    }

    /// <summary>This gives more time to the window that opens.</summary>
    /// <param name="wasSmaller">Whether it was already there, but did not cover the whole window.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_new_overlay_first_reuses_the_last_picture_of_the_world(bool wasSmaller)
    {
        AddModel("hero_10", new(0, -1, 0));
        var overlay = wasSmaller ? AddInvisibleOverlay() : null;
        using var before = _fixture.CaptureFrame("before an overlay");

        // In the other case the overlay is created only now, after the picture, so it is new and
        // large in the same frame.
        overlay ??= AddInvisibleOverlay();
        overlay.Object.Rect.FillParent();
        using var firstFrame = _fixture.CaptureFrame("first frame of an overlay");

        // No triangles means that the world was not drawn, so what the picture shows must come
        // from the frame before.
        Assert.Equal(0, _fixture.Painter.Triangles);
        // Bytes become int when subtracted, so a negative difference is kept and Abs gives its
        // size.
        int largestDifference = before.Bytes.Zip(firstFrame.Bytes, (a, b) => Math.Abs(a - b)).Max();
        Assert.InRange(largestDifference, 0, 2); // The reused picture is rounded differently.

        // The overlay stays invisible, so the world is drawn again.
        _fixture.Step();
        Assert.True(_fixture.Painter.Triangles > 0);

        Box AddInvisibleOverlay()
        {
            var panel = AddOverlay();
            // An overlay that can be seen would darken the picture, which then could not be
            // compared with the one before.
            panel.RenderAlpha = 0; // It will fade in, but cannot be seen yet.
            return panel;
        }
    }
}
