namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Engine;
using static System.MathF;

/// <summary>
/// The model of a weapon that the player forges by hand. It has a bar that flattens into the outline of the metal part,
/// the metal part itself, and the other parts, which are attached at the end. All of them are cut out of the weapon's
/// normal shape, so a new weapon needs no extra model.
/// </summary>
/// <remarks>
/// It lies along x with its point to the right, and its flat sides face +z and -z. The tongs hold it at
/// <see cref="TangX"/>.
/// </remarks>
sealed class ForgedWeapon
{
    public const string BarName = "bar";
    public const string MetalName = "form";
    public const string PartPrefix = "part";
    const float TangX = -0.56f;
    const float MaxMetalLength = 1.12f;
    const float MaxLength = 1.9f;
    const float HalfThickness = 0.035f;
    const int RingCount = 12;

    /// <summary>
    /// A colour that no look uses. Triangles are made of metal if they get this colour when it replaces the metal's.
    /// </summary>
    static readonly Paint Marker = new(1, 254, 1);

    readonly Look _look;
    readonly string _name;
    readonly List<(Vector3[] At, Paint[] Paints)> _metal = [];
    readonly List<List<(Vector3[] At, Paint[] Paints)>> _parts = [];
    readonly Vector3 _min;
    readonly Vector3 _max;

    public ForgedWeapon(string name, Look look)
    {
        _name = name;
        _look = look;
        look = look with
        {
            Main = Paint.CreateTinted(PartModel.MainTint),
            Second = Paint.CreateTinted(PartModel.SecondTint),
        };
        var drawn = DrawTriangles(look);
        bool[] isMetal = ComparePaints(drawn, DrawTriangles(look with { Metal = Marker }));
        bool[] isTrim = ComparePaints(drawn, DrawTriangles(look with { Trim = Marker }));
        if (!isMetal.Contains(true))
            isMetal = ComparePaints(drawn, DrawTriangles(look with { Main = Marker }));

        var solids = GroupConnected(drawn)
            .Select(triangles =>
                (
                    Triangles: triangles,
                    IsMetal: triangles.Exists(t => isMetal[t]),
                    IsTrim: triangles.Exists(t => isTrim[t])
                )
            )
            .ToList();
        var metal = solids
            .Where(solid => solid.IsMetal)
            .SelectMany(solid => solid.Triangles)
            .SelectMany(t => drawn[t].At)
            .ToArray();
        Vector3 low = metal.Aggregate(Vector3.Min);
        Vector3 high = metal.Aggregate(Vector3.Max);
        var all = drawn.SelectMany(triangle => triangle.At).ToArray();
        float length = high.Y - low.Y;
        float whole = all.Max(at => at.Y) - all.Min(at => at.Y);
        float scale = Min(MaxMetalLength / length, MaxLength / whole);

        var rest = new List<(Vector3[], Paint[])>();
        var trim = new List<(Vector3[], Paint[])>();
        foreach (var solid in solids)
        {
            var corners = solid.Triangles.SelectMany(t => drawn[t].At).ToArray();
            var bottom = corners.Min(at => at.Y);
            var top = corners.Max(at => at.Y);
            // Inlays belong to the metal part.
            bool isInlay =
                !solid.IsMetal
                && (top - bottom) / length > 0.3f
                && bottom >= low.Y - 0.02f
                && top <= high.Y + 0.02f
                && corners.Min(at => at.X) >= low.X
                && corners.Max(at => at.X) <= high.X;
            var part = solid.IsTrim ? trim : rest;
            if (solid.IsMetal || isInlay)
                part = _metal;
            part.AddRange(solid.Triangles.Select(t => (Array.ConvertAll(drawn[t].At, ToMetalSpace), drawn[t].Paints)));
        }
        if (rest.Count > 0)
            _parts.Add(rest);
        if (trim.Count > 0)
            _parts.Add(trim);
        _min = Vector3.Min(ToMetalSpace(low), ToMetalSpace(high));
        _max = Vector3.Max(ToMetalSpace(low), ToMetalSpace(high));

        Vector3 ToMetalSpace(Vector3 at) =>
            new((at.Y - low.Y) * scale + TangX, ((low.X + high.X) / 2 - at.X) * scale, at.Z * scale);
    }

    public int PartCount => _parts.Count;

    /// <summary>The points on the metal that the player has to hit.</summary>
    public IEnumerable<Vector3> HitPoints =>
        from share in (float[])[0.2f, 0.42f, 0.64f, 0.85f]
        let x = float.Lerp(_min.X, _max.X, share)
        select new Vector3(x, GetMetalExtent(x) is var (low, high) ? (low + high) / 2 : 0, HalfThickness);

    public (Vector3 Centre, Vector3 Size) Bounds =>
        ((_min + _max) / 2, Vector3.Max(_max - _min, new(0.3f, 0.24f, 0.2f)));

    public Model ToModel()
    {
        Mesh[] meshes =
        [
            CreateBar(),
            CreateMetal(),
            .. _parts.Select((part, i) => ToMesh($"{PartPrefix}{i + 1}", part)),
        ];
        return new(
            _name,
            [.. meshes.Select((mesh, i) => new ModelNode(mesh.Name, -1, Vector3.Zero, Quaternion.Identity, 1, i))],
            meshes
        );
    }

    // ---- the bar ----

    Mesh CreateBar()
    {
        var bar = CreateTube(share => CreateRing(-0.17f + share * 0.34f, -0.075f, 0.075f, 0.15f));
        var flat = CreateTube(share =>
        {
            float x = float.Lerp(_min.X, _max.X, share);
            float taper = 0.9f - 0.25f * share * share;
            var (low, high) = GetMetalExtent(float.Lerp(_min.X + 0.01f, _max.X - 0.04f, share));
            float middle = (low + high) / 2;
            float half = Max((high - low) / 2 * taper, 0.045f);
            return CreateRing(x, middle - half, middle + half, HalfThickness * 2);
        });
        return bar.WithMorph("flat", flat);
    }

    /// <param name="getRing">Returns the cross section, from 0 at one end of the bar to 1 at the other.</param>
    Mesh CreateTube(Func<float, Vector3[]> getRing)
    {
        var rings = Enumerable.Range(0, RingCount + 1).Select(i => getRing(i / (float)RingCount)).ToList();
        return CreateMesh(
            m =>
            {
                m.BrightnessVariation = 0;
                m.Loft(rings, _look.Metal.Mix(Paint.Iron, 0.35f));
            },
            BarName
        );
    }

    /// <summary>Returns the cross section of the bar at x: a rectangle with cut corners.</summary>
    static Vector3[] CreateRing(float x, float low, float high, float thickness)
    {
        float cut = Min(high - low, thickness) * 0.24f;
        return
        [
            new(x, high, thickness / 2 - cut),
            new(x, high - cut, thickness / 2),
            new(x, low + cut, thickness / 2),
            new(x, low, thickness / 2 - cut),
            new(x, low, cut - thickness / 2),
            new(x, low + cut, -thickness / 2),
            new(x, high - cut, -thickness / 2),
            new(x, high, cut - thickness / 2),
        ];
    }

    /// <summary>Returns the lowest and the highest y of the metal at x.</summary>
    (float Low, float High) GetMetalExtent(float x)
    {
        float low = float.MaxValue;
        float high = float.MinValue;
        foreach (var (at, _) in _metal)
            for (int i = 0; i < 3; i++)
            {
                Vector3 a = at[i];
                Vector3 b = at[(i + 1) % 3];
                if (a.X > x == b.X > x)
                    continue;
                float y = float.Lerp(a.Y, b.Y, (x - a.X) / (b.X - a.X));
                low = Min(low, y);
                high = Max(high, y);
            }
        return low > high ? (-0.05f, 0.05f) : (low, high);
    }

    // ---- the metal part, which becomes sharper ----

    Mesh CreateMetal() =>
        ToMesh(MetalName, _metal)
            .WithMorph(
                "rough",
                v =>
                {
                    var at = v.Position;
                    var (low, high) = GetMetalExtent(Math.Clamp(at.X, _min.X + 0.01f, _max.X - 0.01f));
                    float middle = (low + high) / 2;
                    float lump = 0.008f * Sin(at.X * 41) + 0.006f * Sin(at.Y * 67 + 1);
                    // The unfinished metal is blunt, thick and a little shorter.
                    return new(
                        _min.X + (at.X - _min.X) * 0.95f,
                        middle + (at.Y - middle) * 0.86f + lump,
                        at.Z * 0.8f + Sign(at.Z) * HalfThickness * 0.6f + lump
                    );
                }
            );

    // ---- from shapes to meshes ----

    Mesh ToMesh(string name, List<(Vector3[] At, Paint[] Paints)> triangles) =>
        CreateMesh(
            m =>
            {
                foreach (var (at, paints) in triangles)
                    m.Triangle(at[0], at[1], at[2], paints[0], paints[1], paints[2]);
            },
            name
        );

    Mesh CreateMesh(Action<MeshKit> draw, string name)
    {
        var m = new MeshKit();
        draw(m);
        return PartModel.ToDyedMesh(m, name, [], _look);
    }

    static List<(Vector3[] At, Paint[] Paints)> DrawTriangles(Look look)
    {
        var corners = look.DrawCombined(look.Shapes[..1]).Corners.ToArray();
        return
        [
            .. corners
                .Chunk(3)
                .Select(three => (Array.ConvertAll(three, c => c.Position), Array.ConvertAll(three, c => c.Paint))),
        ];
    }

    static bool[] ComparePaints(List<(Vector3[], Paint[] Paints)> one, List<(Vector3[], Paint[] Paints)> other) =>
        [.. one.Zip(other, (a, b) => !a.Paints.SequenceEqual(b.Paints))];

    /// <summary>Groups triangles that share corners.</summary>
    static IEnumerable<List<int>> GroupConnected(List<(Vector3[] At, Paint[])> triangles)
    {
        var first = new Dictionary<(int, int, int), int>();
        int[] leader = [.. Enumerable.Range(0, triangles.Count)];
        int Find(int i)
        {
            if (leader[i] != i)
                leader[i] = Find(leader[i]);
            return leader[i];
        }
        for (int i = 0; i < triangles.Count; i++)
            foreach (var at in triangles[i].At)
            {
                var place = ((int)Round(at.X * 4000), (int)Round(at.Y * 4000), (int)Round(at.Z * 4000));
                if (first.TryGetValue(place, out int known))
                    leader[Find(i)] = Find(known);
                else
                    first[place] = i;
            }
        return Enumerable.Range(0, triangles.Count).GroupBy(Find).Select(group => group.ToList());
    }
}
