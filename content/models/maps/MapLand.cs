namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.ContentBuilder.Tables;
using static System.MathF;
using Spline = Korvo.Engine.Spline;

/// <summary>
/// The landscape on the map of a campaign. As in the tables, positions are in pixels of the map, from its upper left
/// corner. Objects are drawn in metres. The tables define the paths and the free space for markers.
/// </summary>
abstract class MapLand
{
    /// <summary>Pixels per metre.</summary>
    public const float Scale = 30;

    /// <summary>The angle at which the map's camera looks down, in degrees.</summary>
    public const float Pitch = 42;

    /// <summary>How many pixels the landmark of a mission is above its marker.</summary>
    const float LandmarkOffset = 92;

    /// <summary>The factor by which landmarks are enlarged on the map.</summary>
    const float LandmarkScale = 1.25f;

    readonly List<(Vector3 Middle, float Radius)> _occupied = [];
    readonly Random _random = new(5);

    protected MapLand() => House = new(m);

    /// <summary>The kit for the whole landscape. Each object on the ground is a separate part.</summary>
    public MeshKit m { get; } = new();
    protected HouseKit House { get; }
    protected abstract Paint Road { get; }

    /// <summary>The functions that draw landmarks around the origin, by the id of the mission.</summary>
    protected abstract Dictionary<string, Action> Landmarks { get; }

    public static Vector3 ToGround(float x, float y) =>
        new(x / Scale, 0, y / Scale / Sin(float.DegreesToRadians(Pitch)));

    public static Vector3 ToGround(SourceRow place) => ToGround(place.GetPoint("at").X, place.GetPoint("at").Y);

    public void Draw(CampaignMap map)
    {
        DrawGround(map.Width);
        foreach (var path in map.Paths)
            Ribbon(
                [.. SamplePath(path).Select(at => ToGround(at.X, CampaignMap.Height - at.Y))],
                path == map.Paths[0] ? 1.05f : 0.75f,
                0.07f,
                Road,
                Road.Shade(0.8f)
            );
        var sights = Landmarks;
        foreach (var row in map.SideMissions)
        {
            Vector3 from = ToGround(map.StoryMissions.Find(x => x.Id == row.GetText("after")));
            Vector3 to = ToGround(row);
            Ribbon([.. SamplePath(new(from, to))], 0.55f, 0.06f, Road, Road.Shade(0.8f));
        }
        foreach (
            var row in map.StoryMissions.Concat(map.SideMissions).Concat(map.Expeditions).Concat(map.ErrandLocations)
        )
        {
            var at = row.GetPoint("at");
            Disc(ToGround(row), 2.6f, 2.6f, 0.08f, Road, Road.Shade(0.8f));
            _occupied.Add((ToGround(at.X, at.Y + 60), 5));
            if (sights.TryGetValue(row.Id, out var sight))
                PlaceObject(at.X, at.Y - LandmarkOffset, 5, sight, LandmarkScale);
        }
        DrawFeatures();
        ScatterObjects(map.Width, map.Width * 0.62f, 1.15f, DrawLargeObject);
        ScatterObjects(map.Width, map.Width * 0.42f, 0, DrawSmallObject);
    }

    protected abstract Paint GetGroundPaint(float x, float y);

    /// <summary>Draws lakes, hills and other objects with fixed positions.</summary>
    protected abstract void DrawFeatures();

    /// <summary>Draws one of the large random objects at the origin, or nothing.</summary>
    protected abstract void DrawLargeObject(float x, float y);

    protected abstract void DrawSmallObject(float x, float y);

    /// <summary>Returns noise from 0 to 1 that varies smoothly over the map.</summary>
    protected static float GetNoise(float x, float y) =>
        0.5f + 0.5f * Sin(x * 0.009f + Sin(y * 0.011f) * 2) * Cos(y * 0.013f + Sin(x * 0.004f) * 2);

    /// <summary>Returns 0 at the start of a range, 1 at its end, and a value between them within the range.</summary>
    protected static float InverseLerp(float x, float from, float to) => Math.Clamp((x - from) / (to - from), 0, 1);

    /// <summary>Returns 1 at the upper and lower edge of the map, and 0 in the middle, where the path is.</summary>
    protected static float GetEdgeFraction(float y) => Max(InverseLerp(y, 300, 90), InverseLerp(y, 900, 1080));

    protected bool RollChance(float probability) => _random.NextSingle() < probability;

    /// <param name="clearance">The radius in metres within which no random objects are placed.</param>
    protected void PlaceObject(float x, float y, float clearance, Action draw, float size = 1, float yaw = 0)
    {
        var at = ToGround(x, y);
        if (clearance > 0)
            _occupied.Add((at, clearance));
        using (m.NewPart("", at.X, at.Z, yaw))
        using (m.Transform(0, 0, 0, 0, size))
            draw();
    }

    protected void River(float width, Paint liquid, Paint shore, params (float X, float Y)[] points) =>
        Ribbon(
            [.. SamplePath(new([.. points.Select(point => ToGround(point.X, point.Y))]))],
            width / 2,
            0.03f,
            liquid,
            shore
        );

    /// <summary>Draws highlights along a river.</summary>
    protected void RiverHighlights(float width, Paint light, params (float X, float Y)[] points)
    {
        Vector3[] line = [.. SamplePath(new([.. points.Select(point => ToGround(point.X, point.Y))]))];
        for (int start = 3; start < line.Length - 16; start += 4)
        {
            float beside = m.GetRandom(-0.38f, 0.38f) * width;
            int length = (int)m.GetRandom(5, 13);
            Vector3 Rim(int i, float side) =>
                GetPointBeside(line, start + i, beside + side * 0.2f * Sin(i * PI / length), 0.05f);
            for (int i = 0; i < length; i++)
                m.Quad(Rim(i, -1), Rim(i, 1), Rim(i + 1, 1), Rim(i + 1, -1), light);
        }
    }

    /// <summary>Draws objects that float on a river, at a random position on each piece of it.</summary>
    protected void ScatterInRiver(float width, Action draw, params (float X, float Y)[] points)
    {
        foreach (var at in SamplePath(new([.. points.Select(point => ToGround(point.X, point.Y))])))
            using (m.Transform(at.X, 0.05f, at.Z + m.GetRandom(-0.3f, 0.3f) * width, m.GetRandom(0, 360)))
                draw();
    }

    /// <param name="width">The width in pixels. The depth is also in pixels.</param>
    protected void Lake(float x, float y, float width, float depth, Paint liquid, Paint shore)
    {
        var middle = ToGround(x, y);
        var reach = ToGround(width / 2, depth / 2);
        Disc(middle, reach.X, reach.Z, 0.035f, liquid, shore);
        for (float along = Min(reach.Z - reach.X, 0); along <= Max(reach.X - reach.Z, 0); along += 1)
            _occupied.Add((middle + new Vector3(along, 0, 0), reach.Z));
    }

    /// <summary>A mountain at the origin, whose cap has another colour.</summary>
    protected void Mountain(float radius, float height, Paint rock, Paint cap)
    {
        Vector3[] Ring(float wide, float up, float turn) =>
            [
                .. Solids
                    .Circle(7, radius * wide, height * up, turn)
                    .Select(p => p * new Vector3(m.GetRandom(0.85f, 1.15f), m.GetRandom(0.9f, 1.1f), 0.85f)),
            ];
        var line = Ring(0.36f, 0.62f, 0);
        m.Loft([Ring(1, 0, 0), Ring(0.68f, 0.3f, -0.3f), line], rock.Shade(0.85f), rock.Shade(1.1f));
        m.Loft([line, Ring(0.04f, 1, 0)], cap);
    }

    protected void Boulder(float x, float z, float size, Paint paint) =>
        m.LumpyBall(x, size * 0.3f, z, size, paint, 0.75f);

    /// <summary>Three small flowers around the origin. Their colour depends on their position on the map.</summary>
    protected void Flowers(float x)
    {
        var petals = (x % 3) switch
        {
            0 => Paint.Blossom,
            1 => Paint.White,
            _ => Paint.Gold,
        };
        m.RepeatAround(3, _ => m.Prism(m.GetRandom(0.2f, 0.7f), 0.1f, 0, 5, 0.15f, 0.08f, petals));
    }

    /// <summary>A bridge of planks along x.</summary>
    protected void Bridge(float length, Paint wood)
    {
        for (float x = -length / 2; x <= length / 2; x += 0.5f)
            m.Box(x, 0.1f + 0.35f * Cos(x / length * PI), 0, 0.46f, 0.14f, 2.4f, wood);
        foreach (float z in (float[])[-1.2f, 1.2f])
            House.Fence(wood.Shade(0.8f), 1.2f, (-length / 2, z), (length / 2, z));
    }

    static IEnumerable<Vector3> SamplePath(Spline path) =>
        Enumerable.Range(0, 201).Select(i => path.EvaluatePosition(i / 200f));

    void DrawGround(int width)
    {
        const int cell = 56;
        const int margin = 5;
        Vector2 Point(int i, int j) =>
            new(i * cell + 16 * Sin(i * 3.1f + j * 5.7f), j * cell * 0.66f + 10 * Sin(i * 7.3f + j * 2.1f));
        void Facet(params ReadOnlySpan<Vector2> at)
        {
            float light = m.GetRandom(0.985f, 1.015f);
            Paint Tone(Vector2 p) => GetGroundPaint(p.X, p.Y).Shade(light);
            m.Triangle(
                ToGround(at[0].X, at[0].Y),
                ToGround(at[1].X, at[1].Y),
                ToGround(at[2].X, at[2].Y),
                Tone(at[0]),
                Tone(at[1]),
                Tone(at[2])
            );
        }
        for (int i = -margin; i < width / cell + margin; i++)
        for (int j = -margin; j < CampaignMap.Height / (cell * 0.66f) + margin; j++)
        {
            Facet(Point(i, j), Point(i, j + 1), Point(i + 1, j + 1));
            Facet(Point(i, j), Point(i + 1, j + 1), Point(i + 1, j));
        }
    }

    /// <summary>Returns a point beside a path. The distance varies a little, for natural banks.</summary>
    static Vector3 GetPointBeside(Vector3[] line, int i, float distance, float height)
    {
        var way = Vector3.Normalize(line[Math.Min(i + 1, line.Length - 1)] - line[Math.Max(i - 1, 0)]);
        return line[i]
            + new Vector3(-way.Z, 0, way.X) * distance * (1 + 0.1f * Sin(line[i].X * 0.9f + line[i].Z * 0.7f))
            + new Vector3(0, height, 0);
    }

    void Ribbon(Vector3[] line, float halfWidth, float height, Paint paint, Paint edge)
    {
        for (int i = 0; i + 1 < line.Length; i++)
        {
            foreach (
                var (by, up, tone) in new[] { (halfWidth + 0.35f, height - 0.025f, edge), (halfWidth, height, paint) }
            )
                m.Quad(
                    GetPointBeside(line, i, -by, up),
                    GetPointBeside(line, i, by, up),
                    GetPointBeside(line, i + 1, by, up),
                    GetPointBeside(line, i + 1, -by, up),
                    tone
                );
            _occupied.Add((line[i], halfWidth + 0.3f));
        }
    }

    void Disc(Vector3 middle, float radiusX, float radiusZ, float height, Paint paint, Paint edge)
    {
        Vector3 Rim(int i, float more, float up)
        {
            float angle = i * Tau / 36;
            float wobble = 1 + 0.07f * Sin(angle * 3 + middle.X) + 0.04f * Sin(angle * 5 + middle.Z);
            return middle
                + new Vector3((radiusX * wobble + more) * Sin(angle), up, (radiusZ * wobble + more) * Cos(angle));
        }
        for (int i = 0; i < 36; i++)
        {
            m.Triangle(middle with { Y = 0.02f }, Rim(i, 0.35f, 0.02f), Rim(i + 1, 0.35f, 0.02f), edge);
            m.Triangle(
                middle with
                {
                    Y = height,
                },
                Rim(i, 0, height),
                Rim(i + 1, 0, height),
                paint.Shade(0.95f),
                paint,
                paint
            );
        }
    }

    /// <param name="clearance">
    /// The free space that an object needs around it, in metres. If it is above 0, the object is large and is not
    /// placed in front of others that it would hide.
    /// </param>
    void ScatterObjects(int width, float tries, float clearance, Action<float, float> draw)
    {
        for (int i = 0; i < tries; i++)
        {
            float x = _random.Next(-60, width + 60);
            float y = _random.Next(-20, CampaignMap.Height + 120);
            float yaw = _random.Next(360);
            var at = ToGround(x, y);
            if (!IsFree(at, clearance) || clearance > 0 && !IsFree(at - new Vector3(0, 0, 2), 0))
                continue;
            int before = m.Corners.Length;
            PlaceObject(x, y, 0, () => draw(x, y), yaw: yaw);
            if (clearance > 0 && m.Corners.Length > before)
                _occupied.Add((at, 0.5f));
        }
    }

    bool IsFree(Vector3 at, float clearance)
    {
        foreach (var (middle, radius) in _occupied)
            if (Vector3.DistanceSquared(at, middle) < (radius + clearance) * (radius + clearance))
                return false;
        return true;
    }
}
